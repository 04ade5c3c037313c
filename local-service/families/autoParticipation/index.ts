/*
 * Wires the catalogue and the participations into numbered commands, a test switch and a seed. A
 * command finds its product by id, lets Participations act on it for the calling user and answers
 * with the product as that user now sees it. Both objects are made once per world and shared by
 * all the handlers, so a change through the switch shows in the next answer.
 */
import { family, journaled, paid, pageOf, read } from '../../kit'
import { Catalogue } from './catalogue'
import { Participations, showDraw } from './participations'
import { seedParticipations } from './seed'

/** Products that the service takes part in by itself for whoever wants it. */
export const autoParticipation = family('autoParticipation', world => {
  const catalogue = new Catalogue(world)
  const participations = new Participations(world)

  return {
    commands: {
      220121: read(({ user, input }) => {
        const listed = catalogue.inZone(input.has('zoneName') ? input.text('zoneName') : undefined)
        const show = (product: (typeof listed)[number]) => participations.show(product, user.id)
        // The zone filter narrows the page but not the list of zones, so the user can still change
        // to another one.
        return { ...pageOf(listed, input.offset(), world.clock, { show }), zones: catalogue.zones }
      }),

      220122: read(({ user, input }) => participations.show(catalogue.get(input.id('productId')), user.id)),

      220123: paid(({ user, input }) => {
        const product = catalogue.get(input.id('productId'))
        participations.start(user, product, input.version('expectedVersion'))
        return participations.show(product, user.id)
      }),

      220124: journaled(({ user, input }) => {
        const product = catalogue.get(input.id('productId'))
        participations.pause(user, product)
        return participations.show(product, user.id)
      }),

      220125: read(({ user, input }) =>
        pageOf(participations.productsOf(user.id), input.offset(), world.clock, {
          show: product => participations.show(product, user.id),
        }),
      ),

      220126: read(({ user, input }) =>
        pageOf(participations.drawsOf(user.id, input.optionalId('productId')), input.offset(), world.clock, {
          show: showDraw,
        }),
      ),
    },

    switches: {
      'catalogue:automatic': input => {
        const product = catalogue.change(input)
        // The catalogue must change first, since this compares each running participation with the
        // product's new version and enabled flag.
        participations.productChanged(product)
        return { id: product.id, version: product.version }
      },
    },

    seed: () => seedParticipations(world, catalogue, participations),
  }
})
