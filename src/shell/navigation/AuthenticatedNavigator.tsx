import { router, Stack, useGlobalSearchParams, useRootNavigationState, useSegments } from 'expo-router'
import { Activity, useEffect, useRef, useState, type ReactElement, type ReactNode } from 'react'
import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { apiLog } from '#/core/backend/startupLog'
import { useSessionValue } from '#/core/session/useAppSession'
import { useScreenFocused } from '#/platform/screenFocus'
import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { useReducedMotion } from '#/ui/feedback/useReducedMotion'
import { PressPause } from '#/ui/press/PressPause'
import { CrashBoundary } from '../crash/CrashBoundary'
import { HomePicturesAhead } from '../home/HomePicturesAhead'
import { gameRouteSegments, useAndroidGameImmersiveMode } from './immersiveMode'
import { isAppPreviewRoute, isCurrentAppRoute, type RouteParams } from './routeGate'
import { UnavailableRoute } from './UnavailableRoute'

const SKY = '#A8DEFA'
const PAGE_ARRIVES_MS = 1000
const legalPages = ['user-agreement', 'privacy-policy']

interface SessionGate {
  connectionState: string
  hasSession: boolean
  hasVerifiedSession: boolean
}

/** What the navigator does with the route in front: shows it, holds it back, or leaves it. */
const decideRoute = (session: SessionGate, segments: readonly string[], params: RouteParams = {}) => {
  const [first = ''] = segments
  const onSignIn = first === 'login'
  const onLegalPage = legalPages.includes(first)
  const isPublic = onSignIn || onLegalPage || isAppPreviewRoute(segments.join('/') || 'index', params)
  const restoring = session.connectionState === 'restoring'
  const verified = session.hasSession && session.hasVerifiedSession
  const redirect = restoring ? null : !session.hasSession && !isPublic ? '/login' : verified && onSignIn ? '/' : null
  const awaitsVerification = (!isPublic || onSignIn) && session.hasSession && !verified
  return { redirect, blocked: (restoring && !onLegalPage) || awaitsVerification || redirect !== null } as const
}

const GateSpinner = () => (
  <View style={styles.gate}>
    <ActivityIndicator accessibilityLabel="正在验证登录" color="#7653A9" size="large" />
  </View>
)

/** "prepared": drawn out of sight while the launch animation plays above, with nothing running in it. */
type Opening = 'closed' | 'prepared' | 'open'

interface ScreenGateProps {
  opening: Opening
  name: string
  params: RouteParams | undefined
  isInFront: () => boolean
  children: ReactNode
}

const ScreenGate = ({ opening, name, params, isInFront, children }: ScreenGateProps) => {
  const isAdmitted = isCurrentAppRoute(name, params)
  const [keepsForm, setKeepsForm] = useState(false)
  const isFocused = useScreenFocused()
  const isCovered = useRef(false)
  useEffect(() => {
    if (isFocused) return
    const timer = setTimeout(() => (isCovered.current = true), PAGE_ARRIVES_MS)
    return () => {
      clearTimeout(timer)
      isCovered.current = false
    }
  }, [isFocused])
  // Until the next page stands on the phone's screen, the second of two quick presses would open it again. Later touches
  // come from a dialog that this page has opened over the next one.
  const refusesTouch = () => !isInFront() && !isCovered.current
  // A sign-in whose connection fails leads back to the form, as the user left it.
  if (name === 'login' && opening === 'open' && !keepsForm) setKeepsForm(true)
  if (opening === 'open' && !isAdmitted) return <UnavailableRoute />
  return (
    <>
      {(opening !== 'closed' || keepsForm) && isAdmitted && (
        <Activity mode={opening === 'open' ? 'visible' : 'hidden'}>
          <View style={styles.page} onStartShouldSetResponderCapture={refusesTouch}>
            <CrashBoundary subject="页面">{children}</CrashBoundary>
          </View>
        </Activity>
      )}
      {opening === 'closed' && <GateSpinner />}
      {/* The launch animation fades into the sky that the page will stand on. */}
      {opening === 'prepared' && <SkyBackground />}
      {opening !== 'open' && <HomePicturesAhead />}
      <PressPause />
    </>
  )
}

interface GatedScreen {
  route: { name: string; params?: object }
  navigation: { isFocused: () => boolean }
  children: ReactElement
}

const fullScreenGame = (background: string) =>
  ({ animation: 'fade', gestureEnabled: false, contentStyle: { backgroundColor: background } }) as const
const whitePage = { contentStyle: { backgroundColor: '#FFFFFF' } }

export const AuthenticatedNavigator = ({ launchComplete }: { launchComplete: boolean }) => {
  const connectionState = useSessionValue(session => session.connectionState)
  const hasSession = useSessionValue(session => session.hasSession)
  const hasVerifiedSession = useSessionValue(session => session.hasVerifiedSession)
  const hasUser = useSessionValue(session => session.user !== null)
  const ready = useRootNavigationState()?.key !== undefined
  const segments: readonly string[] = useSegments()
  const params = useGlobalSearchParams()
  const { redirect, blocked } = decideRoute({ connectionState, hasSession, hasVerifiedSession }, segments, params)
  // Before the first snapshot a user's screen would only draw its spinner.
  const canPrepare = useSessionValue(session => !session.hasSession || session.lifestyleRevision > 0)
  const opening = !ready || blocked ? 'closed' : launchComplete ? 'open' : canPrepare ? 'prepared' : 'closed'
  const isReduced = useReducedMotion()

  useAndroidGameImmersiveMode(gameRouteSegments.includes(segments[0] ?? ''))

  useEffect(() => {
    if (!ready || !redirect) return
    if (redirect === '/') apiLog('navigation-to-app', { connectionState, hasUser })
    // The next user must not find the pages of this one behind the back button.
    if (redirect === '/login' && router.canDismiss()) router.dismissAll()
    router.replace(redirect)
  }, [ready, redirect, connectionState, hasUser])

  const gate = ({ route, navigation, children }: GatedScreen) => (
    <ScreenGate
      opening={opening}
      name={route.name}
      params={route.params as RouteParams | undefined}
      isInFront={navigation.isFocused}
    >
      {children}
    </ScreenGate>
  )

  return (
    <Stack
      initialRouteName="login"
      screenLayout={gate}
      screenOptions={{
        headerShown: false,
        animation: 'slide_from_right',
        gestureEnabled: true,
        contentStyle: { backgroundColor: SKY },
      }}
    >
      <Stack.Screen name="login" />
      <Stack.Screen name="user-agreement" />
      <Stack.Screen name="privacy-policy" />
      <Stack.Screen name="index" />
      <Stack.Screen name="product-detail" options={whitePage} />
      <Stack.Screen name="checkout" options={whitePage} />
      <Stack.Screen
        name="invite-friends"
        options={{
          presentation: 'transparentModal',
          animation: 'fade',
          contentStyle: { backgroundColor: 'transparent' },
        }}
      />
      <Stack.Screen
        name="tribe/[section]"
        options={{ animation: isReduced ? 'none' : 'fade', animationDuration: 200 }}
      />
      <Stack.Screen name="ri-ded-aziri" options={fullScreenGame('#252329')} />
      <Stack.Screen name="vori-duva-vov-ezur" options={fullScreenGame('#172634')} />
      <Stack.Screen name="rivaderozari-zudezozid" options={fullScreenGame('#29243E')} />
    </Stack>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  gate: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: SKY },
})
