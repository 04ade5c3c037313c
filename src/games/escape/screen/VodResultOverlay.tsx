import { Pressable, StyleSheet, View } from 'react-native'

import { type AmountText, formatGameAssetAmount, formatGameCurrency } from '#/core/backend/walletAmounts'
import { vodAssetNames } from '#/games/kit/gameAssets'
import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import { VodAssetIcon } from '#/games/kit/widgets/VodAssetIcon'
import { Picture } from '#/ui/picture/Picture'

import { ReadableText } from '#/games/kit/widgets/ReadableText'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { isAboveZero } from '../model/page'
import type { VodRoundRecord } from '../model/records'
import { roomNames } from '../model/rooms'

interface AmountRowProps {
  record: VodRoundRecord
  label: string
  spoken: string
  value: string
  isGain?: boolean
}

const AmountRow = ({ record: { assetCode }, label, spoken, value, isGain }: AmountRowProps) => (
  <View accessible accessibilityLabel={spoken} style={styles.amountRow}>
    <SceneText size={40} style={styles.label}>
      {label}
    </SceneText>
    <VodAssetIcon assetCode={assetCode} size={72} />
    <SceneText size={56} fits style={[styles.amount, isGain && styles.gain]}>
      {value}
    </SceneText>
    <SceneText size={36} style={styles.unit}>
      {vodAssetNames[assetCode]}
    </SceneText>
  </View>
)

const SmallRow = ({ record: { assetCode }, label, value }: Pick<AmountRowProps, 'record' | 'label' | 'value'>) => (
  <View accessible accessibilityLabel={`${label} ${value}`} style={styles.smallRow}>
    <SceneText size={32} style={styles.small}>
      {label}
    </SceneText>
    <VodAssetIcon assetCode={assetCode} size={40} />
    <SceneText size={32} fits style={styles.small}>
      {value}
    </SceneText>
  </View>
)

const Outcome = ({ record }: { record: VodRoundRecord }) => {
  const { assetCode, bet, payoutAmount, profitAmount, lossAmount, immunityRefund, won, status } = record
  const shown = (amount: AmountText) => formatGameCurrency(amount, assetCode, formatGameAssetAmount)
  const unit = vodAssetNames[assetCode]
  const missing = status === 'SETTLED' ? '待同步' : '待结算'
  const loss = won ? null : lossAmount
  return (
    <>
      <AmountRow record={record} label="我的投入" spoken={`我的投入${shown(bet)}${unit}`} value={shown(bet)} />
      <AmountRow
        record={record}
        label="本轮返还"
        spoken={`本轮返还含本金${payoutAmount === null ? missing : shown(payoutAmount)}${unit}`}
        value={payoutAmount === null ? '—' : shown(payoutAmount)}
        isGain
      />
      {!won && isAboveZero(immunityRefund) ? (
        <SmallRow record={record} label="被击杀，免伤返还" value={shown(immunityRefund)} />
      ) : null}
      {loss === null ? (
        <SmallRow record={record} label="净收益" value={profitAmount === null ? '待同步' : shown(profitAmount)} />
      ) : (
        <SmallRow record={record} label="实际损失" value={shown(loss)} />
      )}
    </>
  )
}

export interface VodResultOverlayProps {
  ghostRoom: number
  /** Null for a user who only watched. */
  record: VodRoundRecord | null
  onClose: () => void
}

/** Which room was hit, and what that meant for the user. */
export const VodResultOverlay = ({ ghostRoom, record, onClose }: VodResultOverlayProps) => (
  <View
    style={[StyleSheet.absoluteFill, styles.dialog]}
    role="dialog"
    aria-modal
    accessibilityViewIsModal
    onAccessibilityEscape={onClose}
  >
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="关闭本轮结果"
      onPress={onClose}
      style={[StyleSheet.absoluteFill, styles.backdrop]}
    />
    <Pressable accessible={false} tabIndex={-1} style={styles.panel}>
      <Picture
        source={style2UiImages.resultPanel}
        contentFit="contain"
        accessible
        accessibilityLabel="本轮结果"
        style={StyleSheet.absoluteFill}
      />
      <View style={styles.content}>
        <SceneText size={42} fits style={styles.headline}>
          糖果杀手入侵了<SceneText size={42} style={styles.room}>{`【${roomNames[ghostRoom] ?? ''}】`}</SceneText>
        </SceneText>
        {record ? (
          <Outcome record={record} />
        ) : (
          <SceneText size={36} style={[styles.small, styles.watched]}>
            您未参与本轮，本轮无个人奖励
          </SceneText>
        )}
      </View>
      <View style={styles.footer}>
        <SceneText size={46} style={record ? (record.won ? styles.gain : styles.lost) : styles.small}>
          {record ? (record.won ? '躲避成功' : '躲避失败') : '本轮未参与'}
        </SceneText>
        {record ? (
          <SceneText size={32} style={styles.small}>
            第 {record.period} 期
          </SceneText>
        ) : null}
      </View>
    </Pressable>
    <View style={styles.hint}>
      <ReadableText size={32}>点击空白处关闭</ReadableText>
    </View>
  </View>
)

const PANEL_TOP = 390
const PANEL_HEIGHT = 1304

const styles = StyleSheet.create({
  dialog: { zIndex: 85 },
  backdrop: { backgroundColor: 'rgba(0,0,0,0.72)' },
  panel: { position: 'absolute', left: 0, right: 0, top: PANEL_TOP, height: PANEL_HEIGHT },
  content: { position: 'absolute', left: 145, right: 145, top: 675, gap: 22 },
  headline: { color: '#3B2A5E', textAlign: 'center' },
  room: { color: '#B3399B' },
  amountRow: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  label: { flex: 1, color: '#3B2A5E' },
  amount: { maxWidth: 400, color: '#3B2A5E' },
  unit: { color: '#6C5C8C' },
  gain: { color: '#4D7051' },
  lost: { color: '#A45740' },
  smallRow: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 12 },
  small: { color: '#6D6F78' },
  watched: { textAlign: 'center' },
  footer: {
    position: 'absolute',
    left: 70,
    right: 70,
    bottom: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 34,
  },
  hint: {
    position: 'absolute',
    left: 0,
    right: 0,
    top: PANEL_TOP + PANEL_HEIGHT + 370,
    alignItems: 'center',
    pointerEvents: 'none',
  },
})
