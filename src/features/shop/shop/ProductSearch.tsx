import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native'

import { Glyph } from '#/ui/icons/Glyph'
import { IconButton } from '#/ui/press/Buttons'
import { glaze, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import { pressedStyle } from './pressedStyle'

export interface ProductSearchProps {
  text: string
  onType: (text: string) => void
  onCommit: (text: string) => void
}

export const ProductSearch = ({ text, onType, onCommit }: ProductSearchProps) => (
  <View style={styles.row}>
    <Glyph name="search-outline" size={20} color={glaze.plumMuted} />
    <TextInput
      accessibilityLabel="搜索精选商品名称或编码"
      placeholder="搜索商品名称 / 编码"
      placeholderTextColor="#8E82A6"
      selectionColor={palette.violet}
      maxLength={100}
      returnKeyType="search"
      autoCapitalize="none"
      autoCorrect={false}
      value={text}
      onChangeText={onType}
      onSubmitEditing={() => onCommit(text)}
      style={styles.input}
    />
    {text ? (
      <IconButton icon="close-circle" label="清除商品搜索" color={glaze.lilac} size={20} onPress={() => onCommit('')} />
    ) : null}
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="搜索商品"
      onPress={() => onCommit(text)}
      style={({ pressed }) => [styles.button, pressed && pressedStyle]}
    >
      <Text style={styles.buttonLabel}>搜索</Text>
    </Pressable>
  </View>
)

const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingLeft: 14,
    paddingRight: 4,
    borderRadius: 24,
    backgroundColor: palette.white,
  },
  input: {
    ...homeTextStyle,
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 8,
    fontSize: 15,
    color: palette.ink,
    outlineWidth: 0,
  },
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
