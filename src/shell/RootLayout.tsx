import { useFonts } from 'expo-font'
import { useKeepAwake } from 'expo-keep-awake'
import { NavigationBar } from 'expo-navigation-bar'
import * as SplashScreen from 'expo-splash-screen'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { TradePasswordProvider } from '#/auth/tradePassword/TradePasswordProvider'
import { TribeProvider } from '#/retired/tribe/TribeProvider'
import { getSharedBackendApi } from '#/core/backend/sharedBackend'
import { AppFeedbackProvider } from '#/ui/feedback/AppFeedbackProvider'
import { PrivateAppUpdateGate } from '#/updater/PrivateAppUpdateGate'
import { AppSessionProvider } from './AppSessionProvider'
import { CrashBoundary } from './crash/CrashBoundary'
import { appFontSources } from './fonts'
import { AppLaunchScreen } from './launch/AppLaunchScreen'
import { AuthenticatedNavigator } from './navigation/AuthenticatedNavigator'

SplashScreen.setOptions({ duration: 0, fade: false })
// A phone that hides its splash by itself starts without the seamless hand-over, nothing worse.
SplashScreen.preventAutoHideAsync().catch(() => undefined)

// Whoever asks for the backend later shares this first search; a failure is theirs to tell.
getSharedBackendApi()
  .discover()
  .catch(() => undefined)

const NativeKeepAwake = () => {
  useKeepAwake('halvane-native-app', { suppressDeactivateWarnings: true })
  return null
}

export const RootLayout = () => {
  const [isPresented, setPresented] = useState(false)
  const [launchComplete, setLaunchComplete] = useState(false)
  const [fontsLoaded, fontError] = useFonts(appFontSources)
  const ready = fontsLoaded || fontError !== null
  const present = () => {
    SplashScreen.hide()
    setPresented(true)
  }

  return (
    <SafeAreaProvider>
      <NativeKeepAwake />
      {/* Pages are pale at the foot; the dark ones ask for light buttons while they are open. */}
      <NavigationBar style="dark" />
      <View
        style={styles.fill}
        accessibilityElementsHidden={!launchComplete}
        aria-hidden={!launchComplete}
        importantForAccessibility={launchComplete ? 'auto' : 'no-hide-descendants'}
      >
        {/* The first frame of the animation comes before everything that plays beneath it. */}
        {isPresented && (
          <CrashBoundary subject="应用">
            <AppFeedbackProvider>
              <PrivateAppUpdateGate launchComplete={launchComplete}>
                <AppSessionProvider>
                  <TradePasswordProvider>
                    <TribeProvider>
                      <AuthenticatedNavigator launchComplete={launchComplete} />
                    </TribeProvider>
                  </TradePasswordProvider>
                </AppSessionProvider>
              </PrivateAppUpdateGate>
            </AppFeedbackProvider>
          </CrashBoundary>
        )}
      </View>
      {!launchComplete && (
        <AppLaunchScreen ready={ready} onPresented={present} onComplete={() => setLaunchComplete(true)} />
      )}
    </SafeAreaProvider>
  )
}

const styles = StyleSheet.create({ fill: { flex: 1 } })
