import { setVisibilityAsync } from 'expo-navigation-bar'
import { useEffect } from 'react'
import { AppState, Platform } from 'react-native'

export const gameRouteSegments: readonly string[] = [
  'chou-qian',
  'ri-ded-aziri',
  'vori-duva-vov-ezur',
  'du-jie-fei-xian',
  'gu-zhai-qiu-sheng',
  'xing-deng-qi-yu',
  'e-yi-shou-gou',
  'rivaderozari-zudezozid',
  'starflight',
  'vedo-dov-ez-ar',
  'wen-dao-fei-sheng',
  'voro-dur-odo-deru-dir',
  'you-hun-dian',
  'cong-bao-fountain',
]

const setNavigationBar = (visibility: 'hidden' | 'visible') => {
  if (Platform.OS !== 'android') return
  // A phone that refuses keeps its bar; the game is playable either way.
  setVisibilityAsync(visibility).catch(() => undefined)
}

/** Hides the phone's navigation bar while a game is in front, also after each return to the app. */
export const useAndroidGameImmersiveMode = (active: boolean) => {
  useEffect(() => {
    if (!active) return
    setNavigationBar('hidden')
    const returns = AppState.addEventListener('change', state => state === 'active' && setNavigationBar('hidden'))
    return () => {
      returns.remove()
      setNavigationBar('visible')
    }
  }, [active])
}
