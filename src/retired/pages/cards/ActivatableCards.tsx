import { router } from 'expo-router'
import { FlatList, StyleSheet } from 'react-native'

import { isWhole } from '#/core/read/fields'
import { useSessionValue } from '#/core/session/useAppSession'
import { formatDisplayDateTime } from '#/features/account/frame/displayFormats'
import { SecondaryButton } from '#/ui/press/Buttons'
import { EmptyState, ErrorState, LoadingState } from '#/ui/state/PageStates'
import { asName } from '#/ui/text/ownText'
import { formatAsset } from '../formats'
import { useActs } from '../frame/Acts'
import { Card, Words } from '../frame/Card'
import { PlainPage } from '../frame/FormPage'
import { useQuestion } from '../frame/useQuestion'
import { useRetiredSession } from '../operations'
import { useSync } from '../frame/useLookUp'
import { CardProductLine } from './CardProductLine'
import { cardProductCode } from './catalogue'
import { type CardAsset, type CardMine, readCards, readMines } from './protocol'

const UNSAFE = '卡片编号暂时无法安全读取，请联系客服核对。'

/** A number too large to be exact could name another card. */
const isUnsafe = ({ id, productCode }: CardAsset) => cardProductCode(productCode) === 'GEM_MINE' && !isWhole(id, 1)

const statusOf = ({ status, productCode }: CardAsset, mine?: CardMine) => {
  if (status === 'PICKED_UP') return '待激活'
  if (cardProductCode(productCode) !== 'GEM_MINE') return '卡片已使用'
  return mine?.status === 'EXPIRED' ? '矿脉已到期' : '矿脉进行中'
}

export const ActivatableCards = ({ onBack }: { onBack: () => void }) => {
  const cards = readCards(useSessionValue(session => session.cards))
  const mines = readMines(useSessionValue(session => session.cardMines))
  const { refreshCards, refreshCardMines, activateCardMine } = useRetiredSession()
  const { run, isRunning } = useActs()
  const { ask, dialog } = useQuestion()
  const { ready, busy, error, retry } = useSync(() => Promise.all([refreshCards(), refreshCardMines()]))

  const activate = ({ id, cardNo }: CardAsset) =>
    ask({
      title: '确认激活矿脉',
      message: `确认使用卡片 ${asName(cardNo)} 激活矿脉？激活后卡片将被消耗。`,
      confirmLabel: '确认激活',
      onConfirm: () =>
        void run(String(id), async () => {
          await activateCardMine(id)
          return '卡片矿脉已激活'
        }),
    })

  const action = (card: CardAsset) => {
    const product = cardProductCode(card.productCode)
    if (!product) return <Words>暂不支持此卡种激活</Words>
    if (product === 'BONFIRE') {
      return <SecondaryButton label="我的篝火" disabled={!ready} onPress={() => router.push('/tribe/bonfire')} />
    }
    if (card.status !== 'PICKED_UP') return null
    const activating = isRunning(String(card.id))
    return (
      <SecondaryButton
        label={activating ? '处理中…' : '激活矿脉'}
        busy={activating}
        disabled={!ready || isUnsafe(card)}
        onPress={() => activate(card)}
      />
    )
  }

  const problem = ready ? error : '网络连接恢复后可加载卡片'
  return (
    <PlainPage title="可激活卡片" onBack={onBack}>
      <FlatList
        data={cards.filter(({ status }) => status === 'PICKED_UP' || status === 'CONSUMED')}
        keyExtractor={({ key }) => key}
        overScrollMode="never"
        contentContainerStyle={styles.list}
        ListEmptyComponent={
          busy ? (
            <LoadingState />
          ) : problem ? (
            <ErrorState message={problem} retryLabel="重新加载" onRetry={retry} />
          ) : (
            <EmptyState title="暂无可激活或已激活卡片" />
          )
        }
        renderItem={({ item: card }) => {
          const mine = isUnsafe(card) ? undefined : mines.find(({ cardId }) => cardId === card.id)
          return (
            <Card>
              <CardProductLine product={card} notes={[card.cardNo, statusOf(card, mine)]} />
              {mine ? (
                <Words>{`${formatAsset(mine.baseDailyRate)}/天 · 至 ${formatDisplayDateTime(mine.expiresAt)}`}</Words>
              ) : null}
              {action(card)}
              {isUnsafe(card) ? <Words as="error">{UNSAFE}</Words> : null}
            </Card>
          )
        }}
      />
      {dialog}
    </PlainPage>
  )
}

const styles = StyleSheet.create({ list: { gap: 10, padding: 16 } })
