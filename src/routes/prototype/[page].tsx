import { useLocalSearchParams } from 'expo-router'
import { PrototypeScreen } from '#/features/account/PrototypeScreen'
import { isPrototypeScreenKey } from '#/features/account/screenKeys'
import { firstParam } from '#/shell/navigation/params'

export default function PrototypeRoute() {
  const page = firstParam(useLocalSearchParams().page)
  return <PrototypeScreen screen={isPrototypeScreenKey(page) ? page : 'park'} />
}
