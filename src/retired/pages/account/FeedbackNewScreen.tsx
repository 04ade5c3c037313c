import { useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { useSessionValue } from '#/core/session/useAppSession'
import { pickPictures } from '#/platform/photos/pickPictures'
import type { PickedPicture } from '#/platform/photos/PhotoPicker'
import { TextField } from '#/ui/form/TextField'
import { Picture } from '#/ui/picture/Picture'
import { IconButton, SecondaryButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { useActs } from '../frame/Acts'
import { Line, Words } from '../frame/Card'
import { FormPage } from '../frame/FormPage'

const MOST_PICTURES = 3
const LONGEST = 170

const fileOf = ({ uri = '', fileName, mimeType }: PickedPicture, at: number) => ({
  uri,
  name: fileName || `feedback-${Date.now()}-${at}.jpg`,
  type: mimeType || 'image/jpeg',
})

export const FeedbackNewScreen = () => {
  const submitFeedback = useSessionValue(session => session.submitFeedback)
  const [problem, setProblem] = useState('')
  const [pictures, setPictures] = useState<readonly PickedPicture[]>([])
  const { acts, run, isRunning } = useActs()
  const submitting = isRunning('submit')

  const add = () =>
    void run('pick', async () => {
      const picked = await pickPictures(MOST_PICTURES - pictures.length)
      if (!picked) return '需要相册权限才能添加问题图片'
      setPictures([...pictures, ...picked].slice(0, MOST_PICTURES))
    })

  const submit = () =>
    void run('submit', async () => {
      await submitFeedback('问题/BUG', problem.trim(), pictures.map(fileOf))
      acts.leave()
      return '反馈已提交'
    })

  return (
    <FormPage title="问题反馈">
      <Line>
        <Words as="title">问题类型 *</Words>
        <Words as="text">问题 / BUG</Words>
      </Line>
      <TextField
        label="问题描述 *"
        hint={`${problem.length}/${LONGEST}`}
        placeholder="请详细描述您遇到的问题"
        multiline
        maxLength={LONGEST}
        value={problem}
        onChangeText={setProblem}
      />
      <View style={styles.pictures}>
        {pictures.map(picture => (
          <View key={picture.uri} style={styles.picture}>
            <Picture source={picture.uri} style={StyleSheet.absoluteFill} contentFit="cover" />
            <IconButton
              icon="close-circle"
              label="移除图片"
              disabled={submitting}
              onPress={() => setPictures(pictures.filter(other => other !== picture))}
            />
          </View>
        ))}
      </View>
      <SecondaryButton
        icon="image-outline"
        label={`添加图片（${pictures.length}/${MOST_PICTURES}）`}
        disabled={submitting || pictures.length >= MOST_PICTURES}
        onPress={add}
      />
      <GoldButton
        flat
        label={submitting ? '提交中…' : '提交'}
        busy={submitting}
        disabled={!problem.trim()}
        onPress={submit}
      />
    </FormPage>
  )
}

const styles = StyleSheet.create({
  pictures: { flexDirection: 'row', gap: 10 },
  picture: { width: 96, height: 96, borderRadius: 12, overflow: 'hidden', alignItems: 'flex-end' },
})
