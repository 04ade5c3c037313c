import { FlatList, Modal, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { OffsetPager } from '#/ui/list/Paging'
import { TextButton } from '#/ui/press/Buttons'
import { Press } from '#/ui/press/Press'
import { PressPause } from '#/ui/press/PressPause'
import {
  glaze,
  homeLabelStyle,
  homeTextStyle,
  homeTitleStyle,
  lifestyleDialogStyle,
  lifestyleOverlayColor,
  palette,
} from '#/ui/theme'

import { Feedback } from '../Feedback'
import type { AutoCatalogue } from '../protocol'

export interface PickerProducts {
  page?: AutoCatalogue
  loading: boolean
  error?: string
  onRetry: () => void
  onPage: (offset: number) => void
}

export interface ProductPickerProps {
  visible: boolean
  products: PickerProducts
  selected?: string
  /** None for all products. */
  onChoose: (productId?: string) => void
  onClose: () => void
}

const Choice = ({ name, isCurrent, onPress }: { name: string; isCurrent: boolean; onPress: () => void }) => (
  <Press onPress={onPress} accessibilityState={{ selected: isCurrent }} style={styles.choice}>
    <Text numberOfLines={2} style={[styles.name, isCurrent && styles.current]}>
      {name}
    </Text>
    {isCurrent ? <Text style={styles.mark}>当前</Text> : null}
  </Press>
)

export const ProductPicker = ({ visible, products, selected, onChoose, onClose }: ProductPickerProps) => {
  const { page, loading, error, onRetry, onPage } = products
  const insets = useSafeAreaInsets()
  return (
    <Modal
      visible={visible}
      transparent
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onClose}
      aria-label="选择商品"
    >
      <View style={[styles.room, { paddingTop: insets.top + 20, paddingBottom: insets.bottom + 20 }]}>
        <View style={styles.card} accessibilityViewIsModal>
          <View style={styles.header}>
            <Text accessibilityRole="header" style={styles.title}>
              选择商品
            </Text>
            <TextButton label="关闭" onPress={onClose} />
          </View>
          <FlatList
            data={page?.rows}
            keyExtractor={({ id }) => id}
            renderItem={({ item }) => (
              <Choice name={item.name} isCurrent={item.id === selected} onPress={() => onChoose(item.id)} />
            )}
            ListHeaderComponent={
              <>
                <Choice name="全部商品" isCurrent={!selected} onPress={() => onChoose()} />
                <Text style={styles.note}>未列出的商品，可在全部商品中查看历史结果。</Text>
                <Feedback loading={loading} error={error} onRetry={onRetry} hasData={page !== undefined} />
              </>
            }
            ListEmptyComponent={
              loading || error ? null : <Text style={styles.note}>暂无可选商品，可查看全部历史结果。</Text>
            }
            ListFooterComponent={page ? <OffsetPager page={page} busy={loading} onChange={onPage} /> : null}
          />
        </View>
      </View>
      <PressPause />
    </Modal>
  )
}

const styles = StyleSheet.create({
  room: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 20,
    backgroundColor: lifestyleOverlayColor,
  },
  card: { ...lifestyleDialogStyle, width: '100%', maxWidth: 440, maxHeight: '100%', overflow: 'hidden' },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingLeft: 18,
    paddingRight: 6,
  },
  title: { ...homeTitleStyle, fontSize: 19, lineHeight: 26, color: palette.ink, paddingVertical: 14 },
  choice: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 18,
    paddingVertical: 8,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: '#DCD0EE',
  },
  name: { ...homeTextStyle, flex: 1, fontSize: 15, lineHeight: 22, color: palette.ink },
  current: { ...homeTitleStyle, color: glaze.plum },
  mark: { ...homeLabelStyle, fontSize: 13, lineHeight: 20, color: palette.violet },
  note: {
    ...homeTextStyle,
    fontSize: 13,
    lineHeight: 20,
    color: glaze.plumMuted,
    paddingHorizontal: 18,
    paddingBottom: 10,
  },
})
