import { StyleSheet, Text, View } from 'react-native'

import { DialogPanel } from '#/ui/dialog/DialogCard'
import { Alert } from '#/ui/feedback/Alert'
import { DetailRow } from '#/ui/list/DetailRow'
import { GoldButton } from '#/ui/press/GoldButton'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import type { BlindBoxZone } from '../protocol'
import { type BoxOpening, type OpeningInputs, openingRules, type OpeningState } from './BoxOpening'
import { CANDY_SHORT, OFFER_CHANGED } from './openError'

export interface ConfirmPanelProps {
  /** As the user saw it when they asked for a box. */
  zone: BlindBoxZone
  opening: BoxOpening
  state: OpeningState
  inputs: OpeningInputs
}

/** The last question before the trade password. */
export const ConfirmPanel = ({ zone, opening, state, inputs }: ConfirmPanelProps) => {
  const { blocked, ready, candyShort, offerChanged } = openingRules(state, inputs)
  const { busy, errorText } = state
  const isOutdated = !busy && (offerChanged || state.outdated)
  const current = inputs.zone
  const isOpen = current?.canOpen === true
  const warnings = [
    isOutdated && !errorText && OFFER_CHANGED,
    candyShort && errorText !== CANDY_SHORT && CANDY_SHORT,
    !isOpen && (current?.unavailableReason || '当前专区不可开盒，请刷新奖池。'),
    errorText,
  ].filter(warning => typeof warning === 'string' && warning !== '')

  return (
    <DialogPanel
      title="确认开盒"
      busy={busy}
      scrimCloses={false}
      onClose={opening.dismiss}
      footer={
        isOutdated ? (
          <GoldButton compact flat label="返回查看最新奖池" onPress={opening.dismiss} />
        ) : (
          <GoldButton
            compact
            flat
            label="确认支付并开盒"
            busy={busy}
            disabled={blocked || !ready || candyShort || !isOpen}
            onPress={() => void opening.pay()}
          />
        )
      }
    >
      <View style={styles.body}>
        <Text style={styles.title}>{zone.name} · 1 个</Text>
        <DetailRow asset="candy" label="本次支付" value={zone.price} />
        <DetailRow asset="candy" label="可用糖果" value={inputs.availableCandy} />
        <Text style={styles.note}>随机获得 1 件装备。总产出包含成本，共 20 期自动到账；开盒后不支持退款。</Text>
        {warnings.map(warning => (
          <Alert key={String(warning)}>{String(warning)}</Alert>
        ))}
      </View>
    </DialogPanel>
  )
}

const styles = StyleSheet.create({
  body: { gap: 8 },
  title: { ...homeTitleStyle, fontSize: 17, lineHeight: 25, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
})
