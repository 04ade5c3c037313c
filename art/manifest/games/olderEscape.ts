/*
 * Builds picture rows under an older set of file names by reusing rows that escape and ranking
 * already export. Those rows are indexed by full path, and each entry below names its source; the
 * source's size is scaled and its drawing goes through a recolouring step. Lookups run while the
 * module loads, so a renamed source stops the import, whereas drawing waits until draw is called.
 */
import { inFolder, type Picture } from '../row'
import { escape } from './escape'
import { ranking } from './ranking'

// No screen shows these; they only have to be there. Each is a drawing of today, smaller and in teal.
const game = 'assets/game/ri-ded-aziri'
const ui = `${game}/style2/ui`
const shared = 'assets/game/shared-ranking'

const today = new Map([...escape, ...ranking].map(row => [row.file, row]))

/**
 * The lookahead takes six-digit colours that end at a quote, space, semicolon or bracket. An
 * eight-digit colour with opacity has more digits there and stays unturned.
 */
const teal = (source: string) =>
  source.replace(/#([0-9A-F]{2})([0-9A-F]{2})([0-9A-F]{2})(?=["\s;)])/gi, (colour, ...parts: string[]) => {
    const [red = 0, green = 0, blue = 0] = parts.slice(0, 3).map(part => parseInt(part, 16))
    // Blue must exceed both other parts, so white, greys and warm colours pass through.
    if (blue <= red || blue <= green) return colour
    // #4A3F86 is 74, 63, 134 and becomes 50, 99, 115, written #326373.
    const turned = [Math.min(red, green) * 0.8, (green + blue) / 2, blue * 0.86]
    return `#${turned.map(value => Math.round(value).toString(16).padStart(2, '0')).join('')}`
  })

const older = (file: string, from: string, size = 0.5): Picture => {
  const row = today.get(from)
  if (!row) throw new Error(`${from} is not drawn`)
  const { width, height, opaque, draw } = row
  // An odd side is rounded: 512 by 121 at half size gives 256 by 61.
  return { file, width: Math.round(width * size), height: Math.round(height * size), opaque, draw: () => teal(draw()) }
}

/**
 * Keys are files of today under the ui folder; each value lists the older names that share that
 * one drawing.
 */
const sources: Record<string, string[]> = {
  'title.png': ['title', 'entry-artwork', 'ghost-name', 'own-name'],
  'participate.png': ['participate', 'bet-button'],
  'bet-panel.png': ['bet-panel', 'own-bet', 'npc-message'],
  'balance.png': ['balance-panel', 'win-metric', 'total-bet-metric', 'lost-metric'],
  'back.png': ['back'],
  'gem.png': ['stone'],
  'room-selected-1.png': ['source', 'my-source'],
  'records-button.png': ['record-button', 'no-data'],
  'ranking-button.png': ['ranking-button'],
  'recent-button.png': ['music-on', 'music-off'],
  'countdown.png': ['countdown', 'ghost-alert'],
  'result-panel.png': ['success', 'failure', 'result-rule'],
  'records/panel.png': ['records-panel', 'rules-box', 'rules-steps'],
  'records/summary-box.png': ['record-item'],
  'recent/invaded.png': ['skull'],
  'help.png': ['rules-icon'],
  'bet-menu.png': ['bet-menu'],
  'arrow.png': ['bet-menu-arrow'],
}

export const olderEscape: Picture[] = inFolder(game, [
  ...Object.entries(sources).flatMap(([from, names]) =>
    names.map(name => older(`doomsday/ui/${name}.png`, `${ui}/${from}`)),
  ),
  ...['rules', 'records'].map(name => older(`doomsday/ui/${name}-background.jpg`, `${ui}/scene.webp`)),
  older('ranking/rank-background-v2.jpg', `${shared}/background.png`),
  older('ranking/current-week.png', `${shared}/current.png`),
  older('ranking/previous-week.png', `${shared}/previous.png`),
  ...['first', 'second', 'third'].map((place, i) =>
    older(`ranking/trophy-${i + 1}.png`, `${game}/doomsday/ranking/medal-${place}.png`),
  ),
  ...Array.from({ length: 8 }, (_, i) => older(`ui/roomGlow${i + 1}.png`, `${ui}/room-selected-${i + 1}.png`, 1)),
])
