import { StyleSheet } from 'react-native'

export const historyList = StyleSheet.create({
  content: { gap: 10, paddingHorizontal: 14, paddingTop: 8 },
  head: { gap: 10 },
})
