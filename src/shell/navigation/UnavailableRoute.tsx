import { Redirect } from 'expo-router'

/** The screen of every route that this build no longer shows. */
export const UnavailableRoute = () => <Redirect href="/" />
