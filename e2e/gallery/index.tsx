import { registerRootComponent } from 'expo'
import { useFonts } from 'expo-font'
import { useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { GestureHandlerRootView } from 'react-native-gesture-handler'
import { SafeAreaProvider } from 'react-native-safe-area-context'

import { AppFeedbackProvider } from '#/ui/feedback/AppFeedbackProvider'
import { ListRow } from '#/ui/list/ListRow'
import { pages } from './pages'

const opened = () => new URLSearchParams(window.location.search).get('page') ?? ''

/** Every shared widget in its states and every picture at its size. `?page=buttons` opens one page. */
const Gallery = () => {
  const [page, setPage] = useState(opened)
  useFonts({
    CandyRounded: require('@assets/fonts/CandyRounded.ttf'),
    CandyHandwritten: require('@assets/fonts/CandyHandwritten.ttf'),
  })
  const Page = pages[page]
  return (
    <GestureHandlerRootView style={styles.fill}>
      <SafeAreaProvider>
        <AppFeedbackProvider>
          {Page ? (
            <Page />
          ) : (
            <ScrollView contentContainerStyle={styles.index}>
              {Object.keys(pages).map(name => (
                <ListRow key={name} title={name} onPress={() => setPage(name)} />
              ))}
            </ScrollView>
          )}
          <View />
        </AppFeedbackProvider>
      </SafeAreaProvider>
    </GestureHandlerRootView>
  )
}

const styles = StyleSheet.create({ fill: { flex: 1 }, index: { padding: 16 } })

registerRootComponent(Gallery)
