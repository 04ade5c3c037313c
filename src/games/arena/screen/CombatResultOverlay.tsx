import { Pressable, StyleSheet, View } from 'react-native'

import { formatGameCurrency } from '#/core/backend/walletAmounts'
import { ReadableText } from '#/games/kit/widgets/ReadableText'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { VodAssetIcon } from '#/games/kit/widgets/VodAssetIcon'
import { Picture } from '#/ui/picture/Picture'

import { formatTransportAmount } from '../model/amounts'
import type { TransportRecord, TransportSettlement } from '../model/results'
import { otherShip, shipNames, transportAssetNames } from '../model/sides'
import { combatImages, combatResultBackground, winners } from '../pictures/combatImages'
import { CombatResultTitle } from '../stage/CombatTitles'

const Outcome = ({ record, period, winner }: { record: TransportRecord; period: string; winner: string }) => {
  const { assetCode, payoutAmount, stake, won, congBaoReward } = record
  const unit = transportAssetNames[assetCode]
  const shown = (amount: string) => formatGameCurrency(amount, assetCode, formatTransportAmount)
  return (
    <View style={styles.outcome}>
      <SceneText size={64} shadowed>
        {winner}获胜
      </SceneText>
      <SceneText size={38} style={won ? styles.won : styles.lost}>
        {won ? '你支持的阵营获胜' : '你支持的阵营本场落败'}
      </SceneText>
      <View style={styles.payout}>
        <SceneText size={38}>返还{unit}</SceneText>
        <VodAssetIcon assetCode={assetCode} size={65} />
        <SceneText size={64} fits minimumFontScale={0.6} style={styles.amount}>
          {payoutAmount === null ? '待同步' : shown(payoutAmount)}
        </SceneText>
      </View>
      {assetCode === 'GEM' && congBaoReward !== '0' ? (
        <SceneText size={32}>历史奖励 {formatTransportAmount(congBaoReward)}</SceneText>
      ) : null}
      <ReadableText size={30} maxFontSizeMultiplier={1.3} style={styles.small}>
        返还含本金 · 第 {period || '--'} 场
      </ReadableText>
      <ReadableText size={30} maxFontSizeMultiplier={1.3} style={styles.small}>
        我的投入 {shown(stake)} {unit}
      </ReadableText>
    </View>
  )
}

interface CombatResultOverlayProps {
  settlement: TransportSettlement
  isPaused: boolean
  reduceMotion: boolean
  onClose: () => void
}

/** Who has won, and what that meant for the user. */
export const CombatResultOverlay = ({ settlement, onClose, ...title }: CombatResultOverlayProps) => {
  const { period, attackedShip, record } = settlement
  const winner = otherShip(attackedShip)
  return (
    <View
      role="dialog"
      aria-modal
      accessibilityViewIsModal
      onAccessibilityEscape={onClose}
      style={[StyleSheet.absoluteFill, styles.overlay]}
    >
      <Picture source={combatResultBackground} contentFit="fill" style={StyleSheet.absoluteFill} />
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="关闭本场结算"
        onPress={onClose}
        style={StyleSheet.absoluteFill}
      />
      <View style={styles.title}>
        <CombatResultTitle {...title} />
      </View>
      <View style={[StyleSheet.absoluteFill, styles.untouched]}>
        <Picture source={combatImages.resultBurst} contentFit="contain" style={styles.burst} />
        <Picture
          source={winners[winner]}
          contentFit="contain"
          accessible
          accessibilityLabel={`${shipNames[winner]}获胜`}
          style={styles.winner}
        />
        <Picture source={combatImages.resultWin} contentFit="contain" style={styles.badge} />
        {record ? (
          <Outcome record={record} period={period} winner={shipNames[winner]} />
        ) : (
          <Picture
            source={combatImages.resultSpectator}
            contentFit="contain"
            accessible
            accessibilityLabel="本场未参与，奖励被其他玩家分走了"
            style={styles.spectator}
          />
        )}
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="关闭结算返回对决"
        onPress={onClose}
        style={({ pressed }) => [styles.close, pressed && styles.pressed]}
      >
        <ReadableText size={34} maxFontSizeMultiplier={1.3} style={styles.small}>
          点击空白处关闭
        </ReadableText>
      </Pressable>
    </View>
  )
}

const styles = StyleSheet.create({
  overlay: { zIndex: 3 },
  untouched: { pointerEvents: 'none' },
  title: { position: 'absolute', left: 300, top: 310, width: 480, height: 320, pointerEvents: 'none' },
  burst: { position: 'absolute', left: 0, top: 740, width: 1080, height: 802 },
  winner: { position: 'absolute', left: 388, top: 690, width: 440, height: 622 },
  badge: { position: 'absolute', left: 166, top: 1107, width: 246, height: 224 },
  outcome: { position: 'absolute', left: 90, right: 90, top: 1418, alignItems: 'center', gap: 16 },
  won: { color: '#FFE344' },
  lost: { color: '#CFC4F5' },
  payout: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  amount: { maxWidth: 440, color: '#FFE344' },
  small: { color: '#CFC4F5' },
  spectator: { position: 'absolute', left: 165, top: 1418, width: 785, height: 55 },
  close: {
    position: 'absolute',
    left: 200,
    top: 1980,
    width: 680,
    height: 155,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.7 },
})
