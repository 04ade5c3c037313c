import { StyleSheet, View } from 'react-native'

import type { AmountText } from '#/core/backend/walletAmounts'
import { parseInstant } from '#/core/time/instant'
import { useVodCanvasScale } from '#/games/kit/canvas/canvasScale'
import { formatAmount } from '#/games/kit/gameAssets'
import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import { remainingBettingMs } from '#/games/kit/page/gamePage'
import { CandyJackpot } from '#/games/kit/widgets/CandyJackpot'
import { OutlinedText } from '#/games/kit/widgets/OutlinedText'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { Picture } from '#/ui/picture/Picture'

import { type GameImmunity, type VodPageState } from '../model/page'
import { stringValue } from '../model/readers'
import { MIN_PLAYERS, type VodPhase } from '../model/timeline'

const endings = { warning: '糖果杀手即将入侵', hunt: '糖果杀手入侵中', result: '本期已结束', betting: '本期已结束' }

/** What the round is waiting for. */
export const CountdownBanner = ({ phase, page, now }: { phase: VodPhase; page: VodPageState; now: number }) => (
  <View style={styles.countdown}>
    <Picture source={style2UiImages.countdown} contentFit="fill" style={StyleSheet.absoluteFill} />
    <View style={styles.countdownText}>
      {phase === 'joining' ? (
        <>
          <SceneText size={26} style={styles.waiting}>
            等待玩家参与
          </SceneText>
          <SceneText size={38}>
            {page.participantCount}/{MIN_PLAYERS} 人
          </SceneText>
        </>
      ) : phase === 'betting' && page.status !== 3 ? (
        <SceneText size={32} fits shadowed>
          <SceneText size={68} style={styles.seconds}>
            {Math.ceil(remainingBettingMs(page, now) / 1000)}s
          </SceneText>
          后糖果杀手入侵
        </SceneText>
      ) : (
        <SceneText size={38} fits shadowed>
          {endings[phase]}
        </SceneText>
      )}
    </View>
  </View>
)

const isInForce = ({ active, validFrom, validUntil }: GameImmunity, now: number) =>
  active === true && parseInstant(validFrom, '+08:00') <= now && now < parseInstant(validUntil, '+08:00')

/** The part of a lost stake that comes back this week. */
export const ImmunityLine = ({ immunity, now }: { immunity: GameImmunity | null; now: number }) =>
  immunity && isInForce(immunity, now) ? (
    <View style={styles.immunity}>
      <SceneText size={34} fits shadowed style={styles.immunityText}>
        本周免伤 {formatAmount(stringValue(immunity.ratePercent))}%
      </SceneText>
    </View>
  ) : null

const JACKPOT_WIDTH = 540
const JACKPOT_DP = 200

export const SceneTitle = ({ period }: { period: string }) => (
  <>
    <Picture
      source={style2UiImages.title}
      contentFit="contain"
      accessible
      accessibilityRole="header"
      accessibilityLabel="极限求生"
      style={styles.title}
    />
    <OutlinedText size={36} width={480} align="start" style={styles.period}>
      {`第 ${period} 期`}
    </OutlinedText>
  </>
)

export const Jackpot = ({ amount }: { amount: AmountText | undefined }) => {
  const scale = useVodCanvasScale()
  return (
    <View style={styles.jackpot}>
      <CandyJackpot amount={amount} width={Math.min(JACKPOT_WIDTH, JACKPOT_DP / scale)} />
    </View>
  )
}

const styles = StyleSheet.create({
  countdown: { position: 'absolute', left: 581, top: 216, width: 499, height: 216, zIndex: 30, pointerEvents: 'none' },
  countdownText: {
    position: 'absolute',
    left: 22,
    top: 82,
    width: 360,
    height: 100,
    alignItems: 'center',
    justifyContent: 'center',
  },
  waiting: { fontWeight: '400' },
  seconds: { color: '#FF6B5E', textShadowColor: 'transparent' },
  immunity: { position: 'absolute', left: 675, top: 168, width: 360, height: 48, zIndex: 35, pointerEvents: 'none' },
  immunityText: { textAlign: 'right' },
  title: { position: 'absolute', left: 24, top: 285, width: 435, height: 113, zIndex: 35, pointerEvents: 'none' },
  period: { position: 'absolute', left: 38, top: 237, width: 480, height: 48, zIndex: 35 },
  jackpot: { position: 'absolute', right: 24, top: 0, zIndex: 35, pointerEvents: 'none' },
})
