import { useState } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import type { AmountText } from '#/core/backend/walletAmounts'
import { DetailRow } from '#/ui/list/DetailRow'
import { SkyPage } from '#/ui/page/SkyPage'
import { TextButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { glaze, homeTextStyle, homeTitleStyle, lifestylePanelStyle } from '#/ui/theme'

import { Feedback, type LoadState } from '#/features/rentals/frame/Feedback'
import { Phone } from '#/features/rentals/frame/Phone'
import { RentalPager } from '#/features/rentals/frame/RentalPager'
import { RentalRules } from '#/features/rentals/frame/RentalRules'
import type { RentalPage } from '#/features/rentals/protocol'
import type { RentalProduct } from './products'

const ProductCard = ({ product, onOpen }: { product: RentalProduct; onOpen?: (id: string) => void }) => {
  const isInStock = product.stock > 0
  return (
    <View style={styles.card}>
      <View style={styles.top}>
        <Phone uri={product.image_url} name={product.name} style={styles.picture} />
        <View style={styles.words}>
          <Text accessibilityRole="header" style={styles.name}>
            {product.name}
          </Text>
          <Text style={styles.note}>{product.project_name}</Text>
          <Text style={styles.note}>{product.duration_days} 天租期</Text>
          <DetailRow asset="candy" label="每日约" value={product.dailyReward} />
          <DetailRow asset="candy" label="预计总领（含本金）" value={product.total_reward} />
        </View>
      </View>
      <View style={styles.foot}>
        <View style={styles.words}>
          <DetailRow asset="candy" label="租金" value={product.price} />
        </View>
        <View style={styles.button}>
          <GoldButton
            compact
            label={isInStock ? '查看项目' : '已售罄'}
            disabled={!isInStock || !onOpen}
            onPress={() => onOpen?.(product.id)}
          />
        </View>
      </View>
    </View>
  )
}

export interface RentalScreenProps extends LoadState {
  /** Height at the foot of the screen that the content must clear. */
  bottomInset?: number
  products?: readonly RentalProduct[]
  balance?: AmountText
  page?: RentalPage<unknown>
  onPage?: (offset: number) => void
  onOpenProduct?: (id: string) => void
  onOpenMine?: () => void
}

/** The phone models that can be rented. */
export const RentalScreen = ({
  bottomInset = 100,
  products = [],
  balance,
  page,
  onPage,
  onOpenProduct,
  onOpenMine,
  ...load
}: RentalScreenProps) => {
  const [showsRules, setShowsRules] = useState(false)
  const offered = products.filter(({ status }) => status === 'ACTIVE')
  return (
    <SkyPage
      title="租机"
      bottomInset={bottomInset}
      action={
        <View style={styles.actions}>
          <TextButton
            light
            icon="information-circle-outline"
            label="规则"
            spoken="租机规则"
            onPress={() => setShowsRules(true)}
          />
          {onOpenMine ? <TextButton light icon="phone-portrait-outline" label="我的租机" onPress={onOpenMine} /> : null}
        </View>
      }
    >
      <View style={styles.card}>
        <DetailRow asset="candy" label="可用糖果" value={balance} />
      </View>
      <View style={styles.heading}>
        <Text accessibilityRole="header" style={styles.name}>
          可租机型
        </Text>
        <Text style={styles.note}>虚拟租赁，不发货</Text>
      </View>
      {load.loading || load.error || offered.length === 0 ? (
        <View style={styles.card}>
          <Feedback {...load} hasData={offered.length > 0} empty={offered.length === 0 ? '暂无可租机型' : undefined} />
        </View>
      ) : null}
      {offered.map(product => (
        <ProductCard key={product.id} product={product} onOpen={onOpenProduct} />
      ))}
      <RentalPager page={page} onPage={onPage} loading={load.loading} />
      <RentalRules visible={showsRules} onClose={() => setShowsRules(false)} />
    </SkyPage>
  )
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row' },
  heading: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: 12 },
  card: { ...lifestylePanelStyle, gap: 10, padding: 14 },
  top: { flexDirection: 'row', gap: 12 },
  picture: { width: '32%', height: 142 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  name: { ...homeTitleStyle, fontSize: 17, lineHeight: 25, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  foot: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingTop: 10,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: '#D9CCEC',
  },
  button: { width: 116 },
})
