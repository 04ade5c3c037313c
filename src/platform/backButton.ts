import { BackHandler } from 'react-native'

/** Calls back for each press of the phone's back button, unless a later listener took it by returning true. */
export const onBackButton = (listener: () => boolean) => {
  const { remove } = BackHandler.addEventListener('hardwareBackPress', listener)
  return remove
}
