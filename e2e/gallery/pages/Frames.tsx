/*
 * Shows whole page frames, headers, backgrounds and dialogs, each as a page of its own since they
 * fill the screen. Pages that need to react keep a little local state, and timers stand in for the
 * work of a server: a refresh ends and a confirmation closes after a fixed time. RaisedPage and
 * Danger are the same pages as AccountPage and Confirm with other props.
 */
import { useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { CandyCloudBackground } from '#/ui/backdrop/CandyCloudBackground'
import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { ConfirmDialog } from '#/ui/dialog/ConfirmDialog'
import { RulesDialog } from '#/ui/dialog/RulesDialog'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { ListRow } from '#/ui/list/ListRow'
import { HomeAssetHeader } from '#/ui/page/HomeAssetHeader'
import { HomeTabHeader } from '#/ui/page/HomeTabHeader'
import { LifestyleHeader } from '#/ui/page/LifestyleHeader'
import { LifestylePage } from '#/ui/page/LifestylePage'
import { IconButton, SecondaryButton, TextButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { homeTextStyle, palette } from '#/ui/theme'

const press = () => undefined
/**
 * One element made at load time and used by several headers, which works because it has no state
 * tied to a place.
 */
const back = <IconButton icon="arrow-back" label="返回" onPress={press} color={palette.white} />

/**
 * Fourteen rows make the content taller than a phone, so scrolling and pulling to refresh can both
 * be tried.
 */
export const AccountPage = ({ raised = false, title = '收货地址' }: { raised?: boolean; title?: string }) => {
  const [refreshing, setRefreshing] = useState(false)
  // The frame only displays the refreshing flag passed to it, so it is this page that must clear
  // it, here after 1.5 seconds.
  const refresh = () => {
    setRefreshing(true)
    setTimeout(() => setRefreshing(false), 1500)
  }
  return (
    <LifestylePage
      title={title}
      subtitle="常用的收货地址，下单时可直接选择。"
      action={back}
      bottomInset={24}
      onRefresh={refresh}
      refreshing={refreshing}
      raisedPanel={raised}
    >
      {Array.from({ length: 14 }, (_, place) => (
        <ListRow key={place} title={`地址 ${place + 1}`} detail="浙江省杭州市西湖区" onPress={press} />
      ))}
      <GoldButton label="新增地址" onPress={press} compact />
    </LifestylePage>
  )
}

/**
 * The long title shows what the header does when the text does not fit beside the back button.
 */
export const RaisedPage = () => <AccountPage raised title="一个很长很长的页面标题放在这里" />

/**
 * Stacks the headers with the cases that change their layout: with and without an action, normal
 * and compact, a very long balance, and one that is undefined.
 */
export const Headers = () => (
  <View style={styles.fill}>
    <SkyBackground />
    <HomeTabHeader title="运动">
      <TextButton label="规则" onPress={press} />
    </HomeTabHeader>
    <HomeAssetHeader title="盲盒" asset="candy" value="1234567.891" />
    <HomeAssetHeader title="我的" asset="gold" value="123456789012345678.12345678" compact />
    <HomeAssetHeader title="激励" asset="equity" value={undefined} />
    <HomeTabHeader title="其他标题" />
    <View style={styles.padded}>
      <LifestyleHeader title="钱包明细" action={back} />
      <LifestyleHeader title="钱包明细" action={back} compact />
    </View>
  </View>
)

export const Clouds = () => (
  <View style={styles.fill}>
    <CandyCloudBackground />
  </View>
)

/**
 * Starts open, so the address alone brings up the dialog. The button behind opens it again, and
 * sixteen rules give it more text than a short one would.
 */
export const Rules = () => {
  const [visible, setVisible] = useState(true)
  return (
    <View style={[styles.fill, styles.padded]}>
      <SkyBackground />
      <SecondaryButton label="打开规则" onPress={() => setVisible(true)} />
      <RulesDialog visible={visible} title="活动规则" onClose={() => setVisible(false)}>
        {Array.from({ length: 16 }, (_, place) => (
          <Text key={place} style={styles.text}>
            {`${place + 1}. 每日步数达到目标后，可在当天 24:00 前领取奖励，逾期不再发放。`}
          </Text>
        ))}
      </RulesDialog>
    </View>
  )
}

/**
 * Works only below AppFeedbackProvider, which the gallery's root supplies. The danger flag changes
 * the wording as well as the look.
 */
export const Confirm = ({ danger = false }: { danger?: boolean }) => {
  const { showToast } = useAppFeedback()
  const [visible, setVisible] = useState(true)
  const [busy, setBusy] = useState(false)
  // Busy lasts 4 seconds, long enough to look at the waiting dialog and to try keys on it. The
  // toast is raised at once, so it can be seen together with the open dialog.
  const run = () => {
    setBusy(true)
    showToast('获得 12.3456 糖果', 3000)
    setTimeout(() => {
      // Busy is cleared along with hiding, so the dialog is idle when it is opened again.
      setBusy(false)
      setVisible(false)
    }, 4000)
  }
  return (
    <View style={[styles.fill, styles.padded]}>
      <SkyBackground />
      <SecondaryButton label="打开" onPress={() => setVisible(true)} />
      <ConfirmDialog
        visible={visible}
        title={danger ? '删除地址' : '确认兑换'}
        message={danger ? '删除后无法恢复，确定删除这个地址吗？' : '将使用 1,200 糖果兑换 3 购物券，确认后立即生效。'}
        confirmLabel={danger ? '删除' : '确认兑换'}
        danger={danger}
        busy={busy}
        onConfirm={run}
        onCancel={() => setVisible(false)}
      />
    </View>
  )
}

export const Danger = () => <Confirm danger />

const styles = StyleSheet.create({
  fill: { flex: 1 },
  padded: { padding: 20 },
  text: { ...homeTextStyle, fontSize: 15, lineHeight: 24, color: palette.ink },
})
