import { useContext, useSyncExternalStore } from 'react'
import { NavigationContext } from 'expo-router/react-navigation'

const neverChanges = () => () => undefined
const always = () => true

/** Whether the user has this screen in front of them. What is drawn outside every screen always counts as seen. */
export const useScreenFocused = (): boolean => {
  const navigation = useContext(NavigationContext)
  const subscribe = (listener: () => void) => {
    if (!navigation) return neverChanges()
    const ends = [navigation.addListener('focus', listener), navigation.addListener('blur', listener)]
    return () => ends.forEach(end => end())
  }
  const isFocused = navigation?.isFocused ?? always
  return useSyncExternalStore(subscribe, isFocused, isFocused)
}
