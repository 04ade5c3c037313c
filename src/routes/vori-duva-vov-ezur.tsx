import { VoriDuvaVovEzurScreen } from '#/games/racing/VoriDuvaVovEzurScreen'
import { goBackOr } from '#/shell/navigation/paths'

export default function VoriDuvaVovEzurRoute() {
  return <VoriDuvaVovEzurScreen onExit={() => goBackOr('/?tab=entertainment')} />
}
