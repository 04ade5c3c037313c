/*
 * Connects the numbered blind box commands to the zones and the equipment store, which share one
 * world. Reads list zones, equipment and payouts of the calling user, and the one paid command
 * opens a box. A test switch changes a zone, and the seed step fills in the past.
 */
import { family, paid, pageOf, read, refuse } from '../../kit'
import { EquipmentStore, showEquipment, showPayout } from './equipment'
import { seedEquipment } from './seed'
import { PAYOUT_DAYS, showZone, Zones } from './zones'

/**
 * Told to the app with the home answer; nothing here enforces them. Only the duration is tied to
 * the constant that the payouts use.
 */
const rules = {
  assetCode: 'CANDY',
  durationDays: PAYOUT_DAYS,
  payoutMode: 'AUTO_DAILY',
  timezone: 'Asia/Shanghai',
  stockMode: 'TOTAL',
  stackable: true,
  quantityPerOpen: 1,
  extraPrincipalRefund: false,
}

/** Boxes that hold equipment, which pays back over twenty days. */
export const blindBoxes = family('blindBoxes', world => {
  const zones = new Zones(world)
  const equipment = new EquipmentStore(world, zones)

  return {
    commands: {
      250101: read(({ user }) => ({
        zones: zones.open.map(showZone),
        summary: equipment.summary(user.id),
        rules,
        serverTime: world.clock.iso(),
      })),

      250102: read(({ input }) => showZone(zones.get(input.id('id')))),

      250103: paid(({ user, input }) => {
        // Finds open zones only, so a closed one is refused as not found before its version is
        // looked at.
        const zone = zones.get(input.id('zoneId'))
        // The version rises with each price change, so an app still showing the old price is
        // refused instead of being charged the new one.
        if (input.version('configVersion') !== BigInt(zone.configVersion)) refuse('CONFLICT', '奖池已更新')
        const won = equipment.open(user, zone)
        // Put together after the opening, so balance and stock already include this box.
        return {
          equipment: showEquipment(won),
          paid: won.price,
          balance: world.wallets.of(user.id, 'CANDY').available,
          stock: zone.stock,
          configVersion: zone.configVersion,
          serverTime: world.clock.iso(),
        }
      }),

      250104: read(({ user, input }) => {
        const status = input.has('status') ? input.oneOf('status', ['ACTIVE', 'COMPLETED']) : undefined
        return pageOf(equipment.of(user.id, status), input.offset(), world.clock, { show: showEquipment })
      }),

      250105: read(({ user, input }) => showEquipment(equipment.get(user.id, input.id('id')))),

      250106: read(({ user, input }) =>
        pageOf(equipment.payoutsOf(user.id, input.optionalId('equipmentId')), input.offset(), world.clock, {
          show: showPayout,
        }),
      ),
    },
    switches: { 'catalogue:zone': input => zones.change(input) },
    // Needed for more than demo data: it also registers the midnight payout.
    seed: () => seedEquipment(world, zones, equipment),
  }
})
