import { router } from 'expo-router'
import { useState } from 'react'
import { ScrollView, StyleSheet } from 'react-native'

import { useSessionValue } from '#/core/session/useAppSession'
import { formatDisplayDate, formatDisplayDateTime } from '#/features/account/frame/displayFormats'
import { openPrototypeScreen } from '#/features/account/screenKeys'
import { Picture } from '#/ui/picture/Picture'
import { PicturePlaceholder } from '#/ui/picture/RemotePicture'
import { SecondaryButton, TextButton } from '#/ui/press/Buttons'
import { useActs } from '../frame/Acts'
import { Card, Line, Words } from '../frame/Card'
import { FormBody, PlainPage } from '../frame/FormPage'
import { Layers } from '../frame/Layers'
import { PagedRows } from '../frame/PagedRows'
import { TabbedRows } from '../frame/RowList'
import { useQuestion } from '../frame/useQuestion'
import { type FeedbackTicket, readClosedTicket, readFeedback } from './feedback'

const EMPTY = '暂无反馈记录'

export const FeedbackScreen = () => {
  const getFeedback = useSessionValue(session => session.getFeedback)
  const closeFeedback = useSessionValue(session => session.closeFeedback)
  const [processingCount, countProcessing] = useState(0)
  const [[all, processing]] = useState(() => {
    const listOf = (type: number) =>
      new PagedRows<FeedbackTicket, ReturnType<typeof readFeedback>>(
        async offset => {
          const page = readFeedback(await getFeedback(type, offset))
          countProcessing(page.processingCount)
          return page
        },
        ({ ticketNo }) => ticketNo,
      )
    return [listOf(1), listOf(2)] as const
  })
  const [opened, open] = useState<FeedbackTicket | null>(null)
  const { run, isRunning } = useActs()
  const { ask, dialog } = useQuestion()

  const close = ({ ticketNo }: FeedbackTicket) =>
    ask({
      title: '结束此反馈？',
      message: '结束后将不再接收此工单的后续处理。',
      confirmLabel: '确认结束',
      danger: true,
      onConfirm: () =>
        void run(ticketNo, async () => {
          const closed = readClosedTicket(await closeFeedback(ticketNo))
          all.replace(closed)
          processing.replace(closed)
          open(shown => (shown?.ticketNo === ticketNo ? closed : shown))
          return '反馈已结束'
        }),
    })

  const closeButton = (ticket: FeedbackTicket) => {
    const closing = isRunning(ticket.ticketNo)
    return ticket.canClose ? (
      <SecondaryButton label={closing ? '结束中…' : '结束反馈'} busy={closing} onPress={() => close(ticket)} />
    ) : null
  }

  const detail = opened && (
    <PlainPage title="反馈详情" onBack={() => open(null)}>
      <FormBody>
        <TicketDetail ticket={opened} />
        {closeButton(opened)}
      </FormBody>
    </PlainPage>
  )
  return (
    <Layers over={detail}>
      <PlainPage
        title="我的反馈"
        right={<TextButton label="提交反馈" onPress={() => openPrototypeScreen(router, 'feedback-new')} />}
      >
        <TabbedRows
          fresh
          tabs={[
            { label: '全部', list: all, empty: EMPTY },
            { label: `处理中 (${processingCount})`, list: processing, empty: EMPTY },
          ]}
          row={ticket => (
            <Card>
              <Line>
                <Words as="title">{ticket.problemType}</Words>
                <Words as="tag">{ticket.statusText}</Words>
              </Line>
              <Words as="text" numberOfLines={2}>
                {ticket.problemText}
              </Words>
              <Words>{formatDisplayDate(ticket.updatedAt || ticket.createdAt)}</Words>
              <Line>
                <SecondaryButton label="查看详情" onPress={() => open(ticket)} />
                {closeButton(ticket)}
              </Line>
            </Card>
          )}
        />
        {dialog}
      </PlainPage>
    </Layers>
  )
}

const TicketDetail = ({ ticket }: { ticket: FeedbackTicket }) => (
  <>
    <Card>
      <Line>
        <Words as="title">{ticket.problemType}</Words>
        <Words as="tag">{ticket.statusText}</Words>
      </Line>
      <Words as="text" selectable>
        {ticket.problemText}
      </Words>
      <Words selectable>{`工单号：${ticket.ticketNo}`}</Words>
      <Words>{`提交于 ${formatDisplayDateTime(ticket.createdAt)}`}</Words>
    </Card>
    {ticket.images.length > 0 ? (
      <Card>
        <Words as="title">问题图片</Words>
        <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.pictures}>
          {ticket.images.map(({ imageId, url }) => (
            <TicketPicture key={imageId || url} url={url} />
          ))}
        </ScrollView>
      </Card>
    ) : null}
    <Card>
      <Words as="title">处理进度</Words>
      {ticket.messages.length === 0 ? <Words>暂未收到处理消息</Words> : null}
      {ticket.messages.map(({ senderName, content, createdAt }, at) => (
        <Card key={at} style={styles.message}>
          <Line>
            <Words as="tag">{senderName}</Words>
            <Words>{formatDisplayDateTime(createdAt)}</Words>
          </Line>
          <Words as="text" selectable>
            {content}
          </Words>
        </Card>
      ))}
    </Card>
  </>
)

/** The picture is the user's own: it is asked for with the session's token. */
const TicketPicture = ({ url }: { url: string }) => {
  const getSource = useSessionValue(session => session.getFeedbackImageSource)
  const [source] = useState(() => {
    try {
      return getSource(url)
    } catch {
      // No service address yet, or signed out: the placeholder says enough.
      return null
    }
  })
  if (!source) return <PicturePlaceholder label="问题反馈图片" text="暂无图片" />
  return <Picture source={source} style={styles.picture} contentFit="cover" accessibilityLabel="问题反馈图片" />
}

const styles = StyleSheet.create({
  pictures: { gap: 8 },
  picture: { width: 120, height: 120, borderRadius: 12 },
  message: { padding: 0, gap: 2 },
})
