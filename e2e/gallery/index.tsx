/*
 * Root of the gallery app: it shows either one page out of the pages table or a list of all their
 * names. The name held in state decides, starting from the address's query and changed by a tap on
 * a row. All pages are drawn inside the safe area and feedback providers, so they can use toasts
 * as in the app.
 */
import { registerRootComponent } from 'expo'
import { useFonts } from 'expo-font'
import { useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'

import { AppFeedbackProvider } from '#/ui/feedback/AppFeedbackProvider'
import { ListRow } from '#/ui/list/ListRow'
import { pages } from './pages'

const opened = () => new URLSearchParams(window.location.search).get('page') ?? ''

/** Every shared widget in its states and every picture at its size. `?page=buttons` opens one page. */
const Gallery = () => {
  // Passed as a function, so the query is read on the first render only. A tap does not change the
  // address, and a reload returns to the page named there.
  const [page, setPage] = useState(opened)
  useFonts({
    CandyRounded: require('@assets/fonts/CandyRounded.ttf'),
    CandyHandwritten: require('@assets/fonts/CandyHandwritten.ttf'),
  })
  // An empty or unknown name finds no page and so brings up the list.
  const Page = pages[page]
  return (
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
  )
}

const styles = StyleSheet.create({ index: { padding: 16 } })

registerRootComponent(Gallery)
