/*
 * Draws one race: its number, then the finishing order or a cancellation note, then the player's
 * own settlement if there is one. `RaceDetail` finds the race and the settlement in the session
 * state by round id and hands them to `Champion` and `Settlement`, which only draw. Nothing is
 * fetched here, so until a matching race is in the state the component draws nothing.
 */
import { StyleSheet, Text, View } from 'react-native'

import { Picture } from '#/ui/picture/Picture'
import { homeTitleStyle } from '#/ui/theme'

import type { DfjcSettlement, DfjcSettlementItem, DfjcSnapshot } from '../protocol/state'
import { racingArt, racingCarById } from '../racingAssets'
import type { DfjcSessionState } from '../session/DfjcSessionState'
import { choiceLabel, modeLabel, orderText } from './labels'
import { Card, Heading, Money, Note, paper } from './paper'

/**
 * `won` has three values, and null means the stake was returned, so it must be tested before
 * truthiness, or a refund would read as a miss.
 */
const outcome = ({ won }: DfjcSettlementItem) => (won === null ? '退款' : won ? '已命中' : '未命中')

const Champion = ({ ranking }: { ranking: readonly number[] }) => {
  // The first entry is the winner. It is shown only for a full order of ten and a known car;
  // otherwise the picture and name are left out, while the order's text below still appears.
  const car = ranking.length === 10 ? racingCarById(ranking[0]) : undefined
  if (!car) return null
  return (
    <View style={styles.champion}>
      <Picture source={racingArt.resultFrame} contentFit="contain" style={styles.podium} accessible={false} />
      <Picture source={car.result} contentFit="contain" style={styles.car} accessibilityLabel={car.name} />
      <Text style={styles.championName}>{`冠军\u3000${car.id} 号 ${car.name}`}</Text>
    </View>
  )
}

const Settlement = ({ settlement, isCancelled }: { settlement: DfjcSettlement; isCancelled: boolean }) => {
  // A cancelled round shows the refund where the payout would stand. For a single item the choice
  // rests on `won` instead: with null there is no payout line, and the word for a refund stands
  // beside the choice.
  const { assetCode, items, totalBetAmount, refundAmount, payoutAmount } = settlement
  return (
    <>
      <Heading>我的结算</Heading>
      <View style={styles.amounts}>
        <Money label="投入" asset={assetCode} value={totalBetAmount} />
        <Money
          label={isCancelled ? '退款' : '获得'}
          asset={assetCode}
          value={isCancelled ? refundAmount : payoutAmount}
        />
      </View>
      {items.map((item, at) => (
        <Card key={at}>
          <Text style={[styles.item, item.won === true && styles.won, item.won === false && styles.lost]}>
            {`${modeLabel(item.mode)} · ${choiceLabel(item)}\u3000${outcome(item)}`}
          </Text>
          <View style={styles.amounts}>
            <Money label="投入" asset={assetCode} value={item.betAmount} />
            {item.won === null ? null : <Money label="获得" asset={assetCode} value={item.payoutAmount} />}
          </View>
        </Card>
      ))}
    </>
  )
}

/** The race with this number: as it was fetched, or as it is still shown live. */
const findRace = ({ history, snapshot }: DfjcSessionState, roundId: string): DfjcSnapshot | undefined =>
  [history, snapshot].find((state): state is DfjcSnapshot => state?.round?.roundId === roundId)

export const RaceDetail = ({ state, roundId }: { state: DfjcSessionState; roundId: string }) => {
  // The id is compared because `history` may still hold a race opened earlier. That one is passed
  // over and not shown under the new id.
  const race = findRace(state, roundId)
  if (!race?.round) return null
  const { roundNumber, phase, result } = race.round
  // The session's settlement may belong to another round, so it counts only when the ids match,
  // and only where the race carries none itself.
  const own = state.settlement?.roundId === roundId ? state.settlement : null
  const settlement = race.me.settlement ?? own
  // Checked before the ranking, so a cancelled race shows no finishing order even if it has one.
  const isCancelled = phase === 'CANCELLED'
  return (
    <>
      <Text style={styles.title}>第 {roundNumber} 场</Text>
      {isCancelled ? (
        <Note>本场已取消</Note>
      ) : result?.ranking ? (
        <>
          <Champion ranking={result.ranking} />
          <Note>{orderText(result.ranking)}</Note>
        </>
      ) : null}
      {settlement ? <Settlement settlement={settlement} isCancelled={isCancelled} /> : null}
    </>
  )
}

/**
 * The podium lies outside the layout and is drawn first, so the car stands in front of it. Its
 * `bottom` of 26 equals the line height of the name, which keeps it just above that line.
 */
const styles = StyleSheet.create({
  title: { ...homeTitleStyle, fontSize: 16, lineHeight: 22, textAlign: 'center', color: paper.ink },
  champion: { alignItems: 'center' },
  podium: { position: 'absolute', bottom: 26, width: '100%', aspectRatio: 960 / 420 },
  car: { width: '62%', aspectRatio: 720 / 450, marginBottom: 20 },
  championName: { ...homeTitleStyle, fontSize: 19, lineHeight: 26, color: paper.ink },
  amounts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 22, rowGap: 4 },
  item: { ...homeTitleStyle, fontSize: 15, lineHeight: 21, color: paper.ink },
  won: { color: paper.gain },
  lost: { color: paper.loss },
})
