import { StatusBar } from 'expo-status-bar'
import type { ReactNode } from 'react'
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { AssetText } from '#/ui/amount/AssetText'
import { Alert } from '#/ui/feedback/Alert'
import { Glyph } from '#/ui/icons/Glyph'
import { PageBar } from '#/ui/page/PageBar'
import { pictureKey } from '#/ui/picture/RemotePicture'
import { IconButton, SecondaryButton, TextButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { ErrorState } from '#/ui/state/PageStates'
import { glaze, homeNumberStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import { paymentCurrency } from '../paymentCurrency'
import { ProductGallery } from './ProductGallery'
import { ProductImage } from './ProductImage'
import type { ProductPage } from './productPage'

type ShownProduct = Omit<ProductPage, 'sale' | 'saleAllowed' | 'receivedAt'>

export interface ProductDetailScreenProps {
  product?: ShownProduct
  /** The product is being read, even if the user didn't ask for it. */
  loading?: boolean
  error?: string
  /** Off sale, or there never was one. */
  unavailable?: boolean
  onBack: () => void
  backLabel?: string
  onRetry?: () => void
  /** Given only while a purchase may start. */
  onBuy?: () => void
}

const Summary = ({ product: { name, description, price, priceAsset, stock, sold } }: { product: ShownProduct }) => (
  <View style={styles.section}>
    <View style={styles.priceLine}>
      <AssetAmount
        selectable
        asset={paymentCurrency[priceAsset].asset}
        value={price}
        size={30}
        style={styles.price}
        textStyle={styles.amount}
      />
      <View style={styles.counts}>
        <Text style={[styles.count, stock === 0 && styles.soldOut]}>{stock > 0 ? `库存 ${stock} 件` : '已售罄'}</Text>
        {sold === undefined ? null : <Text style={styles.count}>{`已售 ${sold} 件`}</Text>}
      </View>
    </View>
    <Text selectable accessibilityRole="header" style={styles.name}>
      {name}
    </Text>
    {description.trim() ? (
      <AssetText selectable style={styles.description}>
        {description}
      </AssetText>
    ) : null}
  </View>
)

const Details = ({ product: { name, detailImages } }: { product: ShownProduct }) => {
  const pictures = detailImages.filter(pictureKey)
  return (
    <View style={styles.details}>
      <Text accessibilityRole="header" style={styles.heading}>
        图文详情
      </Text>
      {pictures.length === 0 ? <Text style={[styles.note, styles.noDetails]}>暂无详情图片</Text> : null}
      {pictures.map((picture, place) => (
        <ProductImage
          key={`${place}:${pictureKey(picture)}`}
          source={picture}
          label={`${name}，详情图 ${place + 1}`}
          fullHeight
        />
      ))}
    </View>
  )
}

const Absence = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={styles.absence}>
    <View style={styles.disc}>
      <Glyph name="bag-handle-outline" size={38} color={glaze.lilac} />
    </View>
    <Text accessibilityRole="header" style={styles.absenceTitle}>
      {title}
    </Text>
    {children}
  </View>
)

const buyLabel = ({ loading, error, product, onBuy }: ProductDetailScreenProps) => {
  if (loading) return '正在更新商品'
  if (error) return '商品信息待更新'
  if (product?.stock === 0) return '已售罄'
  return onBuy ? '立即购买' : '购买暂未开放'
}

const Content = ({ product, ...page }: ProductDetailScreenProps & { product: ShownProduct }) => {
  const insets = useSafeAreaInsets()
  const { loading = false, error, onRetry, onBuy } = page
  return (
    <>
      <ScrollView key={product.id} style={styles.scroller} contentContainerStyle={styles.column}>
        {error ? (
          <View style={styles.failure}>
            <Alert style={styles.failureText}>{error}</Alert>
            {onRetry ? <TextButton label="重新加载" disabled={loading} onPress={onRetry} /> : null}
          </View>
        ) : null}
        <ProductGallery product={product} />
        <Summary product={product} />
        <Details product={product} />
      </ScrollView>
      <View style={[styles.bar, { paddingBottom: Math.max(insets.bottom, 12) }]}>
        <View style={styles.column}>
          <GoldButton
            flat
            compact
            refined={false}
            label={buyLabel({ ...page, product })}
            disabled={loading || !!error || !onBuy || product.stock === 0}
            onPress={() => onBuy?.()}
          />
        </View>
      </View>
    </>
  )
}

const Body = (page: ProductDetailScreenProps) => {
  const { product, loading, error, unavailable, onBack, onRetry } = page
  if (unavailable) {
    return (
      <Absence title="商品已下架或不存在">
        <SecondaryButton label="返回商品列表" onPress={onBack} />
      </Absence>
    )
  }
  if (product) return <Content {...page} product={product} />
  if (loading) {
    return (
      <View style={styles.absence}>
        <ActivityIndicator size="large" color={palette.violet} />
        <Text style={styles.note}>正在加载商品</Text>
      </View>
    )
  }
  return (
    <View style={styles.absence}>
      <ErrorState
        title="商品暂时无法加载"
        message={error || '请重新加载后查看。'}
        retryLabel="重新加载"
        onRetry={onRetry ?? onBack}
      />
    </View>
  )
}

export const ProductDetailScreen = (page: ProductDetailScreenProps) => {
  const { loading = false, onBack, backLabel = '返回商城', onRetry } = page
  const insets = useSafeAreaInsets()
  return (
    <View style={styles.page}>
      <StatusBar style="dark" />
      <View style={[styles.column, { paddingTop: insets.top + 4 }]}>
        <PageBar title="商品详情" backLabel={backLabel} onBack={onBack}>
          {onRetry ? (
            <IconButton icon="refresh-outline" label="刷新商品详情" size={21} busy={loading} onPress={onRetry} />
          ) : undefined}
        </PageBar>
      </View>
      <Body {...page} />
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: glaze.porcelain },
  column: { width: '100%', maxWidth: 600, alignSelf: 'center' },
  scroller: { flex: 1 },
  failure: { flexDirection: 'row', alignItems: 'center', paddingLeft: 16, backgroundColor: '#FFF0EC' },
  failureText: { flex: 1, textAlign: 'left', paddingVertical: 8 },
  section: { gap: 8, paddingHorizontal: 16, paddingVertical: 14, backgroundColor: palette.white },
  priceLine: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between', gap: 6 },
  price: { maxWidth: '100%' },
  amount: { ...homeNumberStyle, fontSize: 28, lineHeight: 38, color: glaze.plum },
  counts: { flexDirection: 'row', gap: 12 },
  count: { ...homeTextStyle, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
  soldOut: { color: glaze.danger },
  name: { ...homeTitleStyle, fontSize: 18, lineHeight: 26, color: palette.ink },
  description: { ...homeTextStyle, fontSize: 14, lineHeight: 22, color: glaze.plumMuted },
  details: { marginTop: 10, paddingTop: 14, backgroundColor: palette.white },
  heading: {
    ...homeTitleStyle,
    paddingHorizontal: 16,
    paddingBottom: 12,
    fontSize: 16,
    lineHeight: 23,
    color: glaze.plum,
  },
  noDetails: { paddingVertical: 32 },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: glaze.plumMuted, textAlign: 'center' },
  bar: {
    paddingTop: 10,
    paddingHorizontal: 16,
    backgroundColor: palette.white,
    boxShadow: '0 -4px 14px rgba(91, 63, 168, 0.10)',
  },
  absence: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 24, paddingBottom: 96 },
  disc: {
    width: 84,
    height: 84,
    borderRadius: 42,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: glaze.lilacPale,
  },
  absenceTitle: { ...homeTitleStyle, fontSize: 18, lineHeight: 26, color: glaze.plum },
})
