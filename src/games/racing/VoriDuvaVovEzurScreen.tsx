import { NavigationBar } from 'expo-navigation-bar'

import { useScreenFocused } from '#/platform/screenFocus'

import { DfjcLiveGame } from './DfjcLiveGame'

/** The car race, as its route shows it. */
export const VoriDuvaVovEzurScreen = ({ onExit }: { onExit: () => void }) => (
  <>
    <NavigationBar style="light" />
    <DfjcLiveGame onExit={onExit} focused={useScreenFocused()} />
  </>
)
