/*
 * Shows lists, tabs, paging, pictures and form fields in their normal, busy, failed and empty
 * states. Only the tabs and the first pager react: each is handed its value from state here and
 * reports changes back through a setter. The other examples are fixed, so that each state can be
 * looked at for as long as needed.
 */
import { useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { TextField } from '#/ui/form/TextField'
import { ListRow } from '#/ui/list/ListRow'
import { LoadMore, OffsetPager } from '#/ui/list/Paging'
import { SwipeTabs } from '#/ui/list/SwipeTabs'
import { TabBar } from '#/ui/list/TabBar'
import { Avatar } from '#/ui/picture/Avatar'
import { ProductThumbnail } from '#/ui/picture/ProductThumbnail'
import { RemotePicture } from '#/ui/picture/RemotePicture'
import { Section, Sheet } from './Section'

const press = () => undefined
/**
 * Value and label are the same text, so the selected value can be shown as it is. Six tabs are
 * wide enough to try scrolling the bar on a phone.
 */
const orders = ['全部', '待填地址', '待发货', '待收货', '已完成', '已取消'].map(label => ({ value: label, label }))
/**
 * An address on this machine at a port where normally nothing listens, so loading fails quickly
 * and needs no network. The pictures and the avatar use it to show their failed state.
 */
const broken = { uri: 'http://127.0.0.1:1/none.webp' }

export const Lists = () => {
  // TabBar and SwipeTabs share this one value, so a tap moves the swiped content and a swipe moves
  // the bar. It must be one of the values in orders, and starts on the third so that there are
  // neighbors on both sides.
  const [tab, setTab] = useState('待发货')
  // With 20 to a page, offset 20 is the second page of five. The last would start at 80 and hold
  // 15 of the 95, so both directions can be tried from here.
  const [offset, setOffset] = useState(20)
  return (
    <Sheet>
      <Section title="TabBar, SwipeTabs">
        <TabBar tabs={orders} selected={tab} onSelect={setTab} />
        <View style={styles.swipe}>
          <SwipeTabs values={orders.map(({ value }) => value)} selected={tab} onSelect={setTab}>
            <Text>{`左右滑动：${tab}`}</Text>
          </SwipeTabs>
        </View>
      </Section>
      <Section title="ListRow">
        <ListRow title="收货地址" icon="location-outline" onPress={press} />
        <ListRow
          title="一个非常非常长的商品名称，用来查看它在两行之后如何被截断，以及右边的金额是否还在"
          detail="2026-06-17 08:05"
          leading={<ProductThumbnail source={null} label="商品" style={styles.thumbnail} />}
          trailing={<AssetAmount asset="candy" value="-1234.5" />}
        />
        <ListRow title="转赠" detail="当前账户暂不支持" icon="swap-horizontal-outline" onPress={press} disabled last />
      </Section>
      <Section title="OffsetPager, LoadMore">
        <OffsetPager page={{ offset: offset, limit: 20, total: 95 }} onChange={setOffset} />
        <OffsetPager page={{ offset: 0, limit: 20, total: 95 }} onChange={press} busy />
        <LoadMore hasMore onPress={press} />
        <LoadMore hasMore loading onPress={press} />
        <LoadMore hasMore error="网络不可用，请稍后再试" onPress={press} />
        <LoadMore hasMore={false} onPress={press} />
      </Section>
      <Section title="ProductThumbnail, RemotePicture, Avatar">
        <View style={styles.row}>
          <ProductThumbnail source={require('@assets/lifestyle/team-invite.webp')} label="图" style={styles.picture} />
          <ProductThumbnail source={broken} label="图" style={styles.picture} />
          <RemotePicture source={broken} label="海报" style={styles.picture} retryable />
        </View>
        <View style={styles.row}>
          {[28, 44, 72].map(size => (
            <Avatar key={size} size={size} />
          ))}
          <Avatar uri={broken.uri} size={72} />
        </View>
      </Section>
      <Section title="TextField">
        <TextField label="收货人" placeholder="请输入姓名" hint="与身份证一致" />
        <TextField label="手机号" defaultValue="1380013" error="请输入 11 位手机号" inputMode="numeric" />
        <TextField label="问题描述" multiline placeholder="请描述您遇到的问题" />
        <TextField label="用户编号" value="88001234" editable={false} />
      </Section>
    </Sheet>
  )
}

/**
 * The swipe area has a fixed height, as its content is a single line of text.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  swipe: { height: 60 },
  thumbnail: { width: 56, height: 56, borderRadius: 10 },
  picture: { width: 96, height: 96, borderRadius: 12 },
})
