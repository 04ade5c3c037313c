import { useFocusEffect } from 'expo-router'

import { returnHome } from '#/shell/navigation/paths'

const goToBlindBoxes = () => returnHome('blind-box')

/** The rental catalogue is closed; blind boxes stand in its place. */
export default function RetiredRentalProduct() {
  useFocusEffect(goToBlindBoxes)
  return null
}
