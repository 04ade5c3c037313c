import { StyleSheet, Text } from 'react-native'

import { glaze, homeTextStyle } from '#/ui/theme'

/** What an address or a product is, in a word of its own line. */
export const Tag = ({ children, onSale = false }: { children: string; onSale?: boolean }) => (
  <Text style={[styles.tag, onSale && styles.onSale]}>{children}</Text>
)

const styles = StyleSheet.create({
  tag: {
    ...homeTextStyle,
    alignSelf: 'flex-start',
    paddingHorizontal: 6,
    borderRadius: 4,
    overflow: 'hidden',
    fontSize: 11,
    lineHeight: 18,
    color: glaze.action,
    backgroundColor: glaze.lilacPale,
  },
  onSale: { color: '#B23B2E', backgroundColor: '#FFECE4' },
})
