import { setStringAsync } from 'expo-clipboard'
import { launchImageLibraryAsync } from 'expo-image-picker'
import { useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { rowOf, text } from '#/core/commerce/values'
import { useSessionValue } from '#/core/session/useAppSession'
import type { AccountActions, AccountActionsState, AccountDialog } from '#/ui/account/AccountActions'
import { AccountFoot } from '#/ui/account/AccountBody'
import { ActionDialog } from '#/ui/account/ActionDialog'
import type { AppPath } from '#/ui/appPaths'
import { PanelPage } from '#/ui/page/PanelPage'
import { useAccountActions } from '#/ui/account/useAccountActions'
import { DialogCard } from '#/ui/dialog/DialogCard'
import { Alert } from '#/ui/feedback/Alert'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { TextField } from '#/ui/form/TextField'
import { Glyph } from '#/ui/icons/Glyph'
import { DetailRow } from '#/ui/list/DetailRow'
import { TabBar } from '#/ui/list/TabBar'
import { Picture } from '#/ui/picture/Picture'
import { SecondaryButton, TextButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { Press } from '#/ui/press/Press'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import { confirmed } from '../confirmed'
import { addPictures, type FeedbackPicture, MOST_PICTURES, pictureFile } from './feedbackPictures'

const MOST_CHARACTERS = 170
const problemTypes = ['功能问题', '订单问题', '意见建议'].map(label => ({ value: label, label }))

const unconfirmed: AccountDialog = {
  title: '反馈结果待确认',
  message: '暂时无法确认反馈是否提交成功。当前文字和附件已保留，请勿重复提交；可先保留当前页面，稍后确认处理结果。',
  label: '返回反馈',
}

export interface FeedbackPageProps {
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

export const FeedbackPage = ({ onNavigate, onBack }: FeedbackPageProps) => {
  const { actions, state, goBack } = useAccountActions({ unconfirmed, onBack })
  const [ticketNo, setTicketNo] = useState<string | null>(null)
  return (
    <>
      <PanelPage title="问题反馈" onBack={goBack} backDisabled={state.busy}>
        {ticketNo === null ? (
          <FeedbackForm actions={actions} state={state} onSubmitted={setTicketNo} />
        ) : (
          <Submitted ticketNo={ticketNo} onDone={goBack} />
        )}
        <AccountFoot onNavigate={onNavigate} />
      </PanelPage>
      <ActionDialog actions={actions} state={state} />
    </>
  )
}

const Submitted = ({ ticketNo, onDone }: { ticketNo: string; onDone: () => void }) => {
  const { showToast } = useAppFeedback()
  const copy = async () => {
    const copied = await setStringAsync(ticketNo).catch(() => false)
    showToast(copied ? '已复制反馈编号' : '请长按编号复制')
  }
  return (
    <View style={styles.form}>
      <View style={styles.done}>
        <Glyph name="checkmark-circle" size={56} color={palette.violet} />
        <Text accessibilityRole="header" style={styles.title}>
          反馈已提交
        </Text>
      </View>
      <DetailRow label="反馈编号" value={ticketNo} />
      <SecondaryButton label="复制编号" icon="copy-outline" onPress={() => void copy()} />
      <GoldButton flat label="完成" onPress={onDone} />
    </View>
  )
}

/** Gives no pictures when the library can't be opened: it may be closed to the app, or missing. */
const pickPictures = (most: number) =>
  launchImageLibraryAsync({
    mediaTypes: ['images'],
    allowsMultipleSelection: true,
    selectionLimit: most,
    quality: 1,
  }).then(
    ({ assets }) => assets ?? [],
    () => undefined,
  )

interface FeedbackFormProps {
  actions: AccountActions
  state: AccountActionsState
  onSubmitted: (ticketNo: string) => void
}

const FeedbackForm = ({ actions, state, onSubmitted }: FeedbackFormProps) => {
  const submitFeedback = useSessionValue(session => session.submitFeedback)
  const { busy, locked, pageError } = state
  const [type, setType] = useState('功能问题')
  const [problem, setProblem] = useState('')
  const [pictures, setPictures] = useState<readonly FeedbackPicture[]>([])
  const [picking, setPicking] = useState(false)
  const [preview, setPreview] = useState<string | null>(null)

  const pickFeedbackImages = async () => {
    if (picking || pictures.length >= MOST_PICTURES) return
    setPicking(true)
    actions.showPageError('')
    const picked = await pickPictures(MOST_PICTURES - pictures.length)
    setPicking(false)
    if (!picked) return actions.showPageError('暂时无法打开图片选择，请稍后重试。')
    const { pictures: kept, fault = '' } = addPictures(pictures, picked)
    setPictures(kept)
    actions.showPageError(fault)
  }

  const send = async (words: string) => {
    const files = pictures.map(pictureFile)
    const reply = await confirmed(() => submitFeedback(type, words, files), '反馈结果暂未确认，请勿重复提交。')
    onSubmitted(text(rowOf(reply).ticketNo))
  }

  const submit = () => {
    const words = problem.trim()
    if (!words) return actions.showPageError('请先填写问题描述。')
    void actions.runAction({ quiet: true, success: '反馈已提交', action: () => send(words) }, 'page')
  }

  return (
    <View style={styles.form}>
      <View>
        <Text style={styles.label}>问题类型</Text>
        <TabBar tabs={problemTypes} selected={type} onSelect={value => busy || setType(value)} />
      </View>
      <View>
        <TextField
          multiline
          label="问题描述"
          placeholder="请描述遇到的问题和发生时间"
          maxLength={MOST_CHARACTERS}
          value={problem}
          editable={!busy}
          autoCorrect={false}
          autoCapitalize="none"
          onChangeText={typed => {
            setProblem(typed)
            actions.showPageError('')
          }}
        />
        <Text style={styles.counter}>{`${problem.length} / ${MOST_CHARACTERS}`}</Text>
      </View>
      <View style={styles.attachments}>
        <Text style={styles.label}>图片附件（选填）</Text>
        {pictures.length > 0 ? (
          <View style={styles.pictures}>
            {pictures.map(({ uri }, place) => (
              <View key={uri} style={styles.attachment}>
                <Press label={`预览附件 ${place + 1}`} onPress={() => setPreview(uri)}>
                  <Picture source={{ uri }} style={styles.thumbnail} contentFit="cover" />
                </Press>
                <TextButton
                  label="删除"
                  spoken={`删除附件 ${place + 1}`}
                  disabled={busy}
                  onPress={() => {
                    setPictures(pictures.filter((_, at) => at !== place))
                    actions.showPageError('')
                  }}
                />
              </View>
            ))}
          </View>
        ) : null}
        <SecondaryButton
          icon="images-outline"
          label={`添加图片 ${pictures.length} / ${MOST_PICTURES}`}
          busy={picking}
          disabled={busy || pictures.length >= MOST_PICTURES}
          onPress={() => void pickFeedbackImages()}
        />
        <Text style={styles.note}>请勿填写密码或验证码</Text>
      </View>
      {pageError ? <Alert>{pageError}</Alert> : null}
      {locked ? <Alert>反馈结果暂未确认，文字和附件仍保留在当前页面。请勿重复提交。</Alert> : null}
      <GoldButton
        flat
        label={locked ? '反馈结果待确认' : '提交反馈'}
        busy={busy}
        disabled={locked || picking}
        onPress={submit}
      />
      {preview ? (
        <DialogCard
          visible
          title="图片预览"
          onClose={() => setPreview(null)}
          footer={<SecondaryButton label="关闭预览" onPress={() => setPreview(null)} />}
        >
          <Picture source={{ uri: preview }} style={styles.preview} contentFit="contain" />
        </DialogCard>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  form: { gap: 16 },
  done: { alignItems: 'center', gap: 8, paddingVertical: 12 },
  title: { ...homeTitleStyle, fontSize: 20, lineHeight: 28, color: glaze.plum },
  label: { ...homeLabelStyle, fontSize: 14, lineHeight: 20, color: glaze.plum },
  counter: { ...homeTextStyle, marginTop: 4, fontSize: 12, lineHeight: 18, textAlign: 'right', color: glaze.plumMuted },
  attachments: { gap: 8 },
  pictures: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  attachment: { width: 88 },
  thumbnail: { width: 88, height: 88, borderRadius: 12, backgroundColor: glaze.lilacPale },
  preview: { width: '100%', height: 320 },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
})
