import { StyleSheet, Text } from 'react-native'

import { SearchField } from '#/ui/form/SearchField'
import { Press } from '#/ui/press/Press'
import { cardPressedStyle, homeTitleStyle, palette } from '#/ui/theme'

export interface ProductSearchProps {
  text: string
  onType: (text: string) => void
  onCommit: (text: string) => void
}

export const ProductSearch = ({ text, onType, onCommit }: ProductSearchProps) => (
  <SearchField
    label="搜索精选商品名称或编码"
    placeholder="搜索商品名称 / 编码"
    maxLength={100}
    value={text}
    onChangeText={onType}
    onSubmitEditing={() => onCommit(text)}
    clearLabel="清除商品搜索"
    onClear={() => onCommit('')}
  >
    <Press label="搜索商品" onPress={() => onCommit(text)} style={styles.button} pressedStyle={cardPressedStyle}>
      <Text style={styles.buttonLabel}>搜索</Text>
    </Press>
  </SearchField>
)

const styles = StyleSheet.create({
  button: {
    minHeight: 40,
    minWidth: 60,
    paddingHorizontal: 14,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 20,
    backgroundColor: palette.violet,
  },
  buttonLabel: { ...homeTitleStyle, fontSize: 14, lineHeight: 20, color: palette.white },
})
