import { useState } from 'react'
import { Keyboard, StyleSheet, Text, View } from 'react-native'

import { failureText } from '#/core/journal/codedError'
import { Alert } from '#/ui/feedback/Alert'
import { TextField } from '#/ui/form/TextField'
import { Avatar } from '#/ui/picture/Avatar'
import { TextButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { PressPause } from '#/ui/press/PressPause'
import { glaze, homeTextStyle, homeTitleStyle, lifestylePanelStyle, palette } from '#/ui/theme'

import { TeamFrame } from '../frame/TeamFrame'
import { InviterIcon } from './InviterIcon'
import { inviterCode, type ReferralInfo } from './referral'

const identityOf = (referral: ReferralInfo | undefined, loading: boolean) => {
  if (!referral) {
    const state = loading ? '正在读取邀请关系' : '邀请关系待确认'
    return { state, description: '点击刷新，重新读取邀请关系' }
  }
  const { bound, parent } = referral
  if (parent) return { state: parent.nickname || `用户${parent.userNo}`, description: `用户编号：${parent.userNo}` }
  return bound
    ? { state: '已关联邀请人', description: '邀请人资料异常，请联系客服核对。已有关系不能更换。' }
    : { state: '暂无邀请人', description: '当前账号没有邀请关系' }
}

const noteOf = (referral: ReferralInfo | undefined) => {
  if (!referral) return '请以最新邀请关系为准。'
  if (referral.bound) return '已绑定的邀请关系不能更换或解除。'
  return referral.canBind ? '已有下级会随本次绑定接入上级团队，不改变下级的直属邀请人。' : '当前账号暂不可绑定邀请人。'
}

interface BindingProps {
  loading: boolean
  /** The relation could not be read, so it may be another by now. */
  failed: boolean
  busy: boolean
  uncertain: boolean
  bindError: string
  onBind: (code: string) => void
  onEdit: () => void
  onRefresh: () => void
}

/** Two steps, because nobody can undo it: typing the code, and confirming it. */
const BindingForm = ({ loading, failed, busy, uncertain, bindError, onBind, onEdit, onRefresh }: BindingProps) => {
  const [code, setCode] = useState('')
  const [isConfirming, setConfirming] = useState(false)
  const [problem, setProblem] = useState('')
  const locked = loading || busy || uncertain || failed
  const error = problem || bindError

  const next = () => {
    try {
      setCode(inviterCode(code))
    } catch (failure) {
      return setProblem(failureText(failure, '请检查邀请码'))
    }
    setProblem('')
    setConfirming(true)
    Keyboard.dismiss()
  }

  return (
    <View style={styles.form}>
      {isConfirming ? (
        <>
          <Text style={styles.label}>确认绑定邀请人</Text>
          <Text selectable style={styles.code}>
            {code}
          </Text>
        </>
      ) : (
        <TextField
          label="推荐邀请码"
          value={code}
          onChangeText={text => {
            setCode(text)
            setProblem('')
            onEdit()
          }}
          placeholder="填写邀请人的推荐邀请码"
          maxLength={32}
          editable={!locked}
          autoCapitalize="none"
          autoCorrect={false}
          autoComplete="off"
        />
      )}
      <Text style={styles.note}>绑定成功后不能更换或解除，请确认邀请码无误。</Text>
      {error ? <Alert>{error}</Alert> : null}
      {uncertain ? (
        <>
          <Alert>绑定结果待确认，请先刷新核对。</Alert>
          <GoldButton flat label="刷新绑定结果" busy={loading} onPress={onRefresh} />
        </>
      ) : (
        <GoldButton
          flat
          label={isConfirming ? '确认绑定' : '下一步'}
          busy={busy}
          disabled={locked || !code.trim()}
          onPress={isConfirming ? () => onBind(code) : next}
        />
      )}
      {isConfirming && !uncertain ? (
        <TextButton label="修改邀请码" disabled={busy} onPress={() => setConfirming(false)} />
      ) : null}
      {isConfirming ? <PressPause /> : null}
    </View>
  )
}

export interface MyInviterScreenProps extends BindingProps {
  referral?: ReferralInfo
  onBack: () => void
}

/** Who invited the user; for as long as it is nobody, a way to name one. */
export const MyInviterScreen = ({ referral, onBack, ...binding }: MyInviterScreenProps) => {
  const { loading, failed, busy, onRefresh } = binding
  const { state, description } = identityOf(referral, loading)
  return (
    <TeamFrame
      title="我的邀请人"
      loading={loading || busy}
      refreshLabel="刷新邀请关系"
      onRefresh={onRefresh}
      onBack={onBack}
    >
      <View style={styles.panel}>
        <View style={styles.identity}>
          {referral?.parent ? <Avatar uri={referral.parent.avatarUrl} size={56} /> : <InviterIcon size={46} />}
          <View style={styles.words}>
            <Text style={styles.state}>{state}</Text>
            <Text selectable style={styles.note}>
              {description}
            </Text>
          </View>
        </View>
        {failed ? (
          <View style={styles.failure}>
            <Alert>邀请关系暂时无法刷新，请重试。</Alert>
            <TextButton label="重试" disabled={loading} onPress={onRefresh} />
          </View>
        ) : null}
        {referral?.canBind ? <BindingForm {...binding} /> : null}
        <Text style={styles.foot}>{noteOf(referral)}</Text>
      </View>
    </TeamFrame>
  )
}

const styles = StyleSheet.create({
  panel: { ...lifestylePanelStyle, paddingHorizontal: 16, paddingVertical: 18 },
  identity: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  state: { ...homeTitleStyle, fontSize: 18, lineHeight: 26, color: palette.ink },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  failure: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginTop: 8 },
  form: { gap: 12, marginTop: 18, paddingTop: 18, borderTopWidth: 1, borderTopColor: glaze.lilacLine },
  label: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: glaze.plum },
  code: { ...homeTitleStyle, fontSize: 24, lineHeight: 34, letterSpacing: 1, color: palette.ink },
  foot: {
    ...homeTextStyle,
    marginTop: 16,
    paddingTop: 12,
    borderTopWidth: 1,
    borderTopColor: glaze.lilacLine,
    fontSize: 13,
    lineHeight: 20,
    color: glaze.plumMuted,
  },
})
