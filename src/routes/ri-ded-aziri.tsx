import { RiDedAziriScreen } from '#/games/escape/RiDedAziriScreen'
import { goBackOr } from '#/shell/navigation/paths'

export default function RiDedAziriRoute() {
  return <RiDedAziriScreen onLeave={() => goBackOr('/?tab=entertainment')} />
}
