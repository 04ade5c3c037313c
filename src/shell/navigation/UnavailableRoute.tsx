import { router, useFocusEffect } from 'expo-router'

// Never a second home screen above the first.
const goHome = () => router.dismissTo('/')

/** The screen of every route that this build no longer shows. */
export const UnavailableRoute = () => {
  useFocusEffect(goHome)
  return null
}
