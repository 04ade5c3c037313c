/*
 * Builds four game screens as HTML strings. Small helpers turn canvas coordinates into absolutely
 * placed images, paragraphs and drawn figures; each page joins them, and canvas wraps the result
 * over a ground image. Images stack in the order they are written, so moving a piece within a page
 * changes what it covers. The strings rely on gameStyle, which shrinks the full canvas to phone
 * size.
 */
import { cub } from './cast/cub'
import { rooms } from './cast/games/floorPlan'
import { killer } from './cast/killer'
import { coral, mint, violet } from './kit/colours'
import { cycle, place, svg } from './kit/svg'

// The main screens of the games on their canvas of 1080 × 2400, with some live text, as they look on a phone.
const games = 'assets/game/'
/**
 * These folders end in a slash and carry no leading ../, since art and canvas add that themselves.
 */
const escape = `${games}ri-ded-aziri/style2/ui/`
const arena = `${games}rivaderozari-zudezozid/`
const racing = `${games}vori-duva-vov-ezur/`
const ranking = `${games}shared-ranking/`
const signs = `${games}ri-ded-aziri/doomsday/`
const life = 'assets/lifestyle/asset-icons/'

/**
 * The closing semicolon matters: callers append further declarations straight after it.
 */
const at = (x: number, y: number, width: number, height: number) =>
  `position:absolute;left:${x}px;top:${y}px;width:${width}px;height:${height}px;`
const art = (file: string, x: number, y: number, width: number, height: number, more = '') =>
  `<img src="../${file}" style="${at(x, y, width, height)}${more}">`
/**
 * The words go in as HTML, which lets the countdown pass a bold element. Text is centred by
 * gameStyle unless more says otherwise.
 */
const text = (words: string, x: number, y: number, width: number, size: number, more = '') =>
  `<p style="${at(x, y, width, size * 1.3)}font-size:${size}px;${more}">${words}</p>`
/**
 * Here x is the middle and y the bottom edge, unlike the corner that art takes. The width is
 * height / 1.1, so half of it is height / 2.2: a height of 104 starts about 47 left of x.
 */
const figure = (drawing: string, x: number, y: number, height: number) => {
  const drawn = svg(200, 220, place(100, 214, 0, 1, drawing))
  // Encoding is needed because a raw # would end the data address and a double quote would end the
  // attribute.
  return `<img src="data:image/svg+xml,${encodeURIComponent(drawn)}" style="${at(x - height / 2.2, y - height, (height * 200) / 220, height)}">`
}
const cubs = [violet.own, coral, mint].map(cub)

/**
 * The ground comes first so that everything in content lies over it.
 */
const canvas = (ground: string, content: string) =>
  `<section class="game"><div><img src="../${ground}" style="${at(0, 0, 1080, 2400)}">${content}</div></section>`

/**
 * Each panel is 264 wide, so apart has to be larger than that; the callers use 289 and 328.
 */
const balances = (x: number, y: number, apart: number) =>
  (['candy', 'gold'] as const)
    .map(
      (name, i) =>
        art(`${escape}balance.png`, x + i * apart, y, 264, 76) +
        art(`${life}${name}.webp`, x + 12 + i * apart, y + 10, 56, 56) +
        text(i ? '320' : '86420.50', x + 74 + i * apart, y + 16, 176, 36),
    )
    .join('')
const jackpot = (top: number) =>
  art(`${games}shared-jackpot/candy-jackpot-sweets.webp`, 516, top, 540, 118) +
  text('128,640.00', 704, top + 50, 300, 36, 'font-style:italic;text-align:left')

/**
 * Fixed near the foot of the canvas for the escape and arena pages. The racing page sets its own
 * panel and button, with the same 39 between their tops.
 */
const stake =
  art(`${escape}bet-panel.png`, 263, 2169, 556, 119) +
  text('糖果', 280, 2180, 170, 25) +
  text('1000', 280, 2210, 170, 46) +
  art(`${escape}arrow.png`, 446, 2216, 46, 33) +
  art(`${escape}participate.png`, 509, 2130, 310, 194)

/**
 * Matched by index with rooms and amounts: labels holds each sign's corner, amounts the x of its
 * sum, which stands 57 below the sign's top. The first sign is at 124, 445 and its sum at 30, 502.
 * A room without an entry falls back to 0.
 */
const labels = [[124, 445], [494, 445], [906, 450], [24, 788], [484, 938], [886, 938], [60, 1406], [547, 1401]] // prettier-ignore
const amounts = [30, 437, 824, 12, 418, 851, 20, 388]
/**
 * Where groups of cubs stand. The index sets the size of a group: slice(i % 3) leaves three, two
 * or one of the shifts, in turn. Each further cub stands 22 lower, in front of the one before.
 */
const stands = [[150, 720], [610, 690], [940, 690], [100, 1100], [520, 1150], [930, 1300], [215, 1640], [500, 1660]] // prettier-ignore

const escapePage = () =>
  canvas(
    `${escape}scene-original.png`,
    `${art(`${escape}room-selected-5.png`, 394, 966, 407, 266)}
     ${rooms.map(({ key }, i) => art(`${signs}ui/room-${key}.png`, labels[i]?.[0] ?? 0, labels[i]?.[1] ?? 0, 128, 49) + text('12,400', amounts[i] ?? 0, (labels[i]?.[1] ?? 0) + 57, 168, 32, 'text-align:left')).join('')}
     ${stands.flatMap(([x = 0, y = 0], i) => [-44, 40, 0].slice(i % 3).map((shift, k) => figure(cycle(cubs, i + k), x + shift, y + k * 22, 104))).join('')}
     ${Array.from({ length: 20 }, (_, i) => figure(cycle(cubs, i * 2), 62 + (i % 10) * 70, 1880 + Math.floor(i / 10) * 60, 104)).join('')}
     ${figure(killer, 1000, 1940, 190)}${figure(cubs[0] ?? '', 750, 1600, 112)}
     ${art(`${escape}countdown.png`, 581, 216, 499, 216)}${text('<b style="color:#FF6B5E;font-size:68px">18s</b> 后糖果杀手入侵', 603, 306, 360, 32)}${jackpot(0)}${art(`${escape}title.png`, 24, 285, 435, 113)}${balances(42, 155, 328)}
     ${art(`${escape}help.png`, 494, 326, 72, 72)}${text('第 20481 期', 38, 237, 300, 36)}${art(`${escape}recent-button.png`, 30, 2009, 114, 124)}${art(`${escape}ranking-button.png`, 933, 1943, 114, 124)}${art(`${escape}records-button.png`, 933, 2150, 114, 124)}${art(`${escape}back.png`, 0, 2168, 143, 119)}${stake}`,
  )

/**
 * Besides placing the column, x shifts the pattern: at 21 the losses fall on marks 0, 3, 6 and 9,
 * at 943 on 2, 5 and 8. The tenth mark ends at 1139.5, just above the toggle at 1149.
 */
const marks = (x: number) =>
  Array.from({ length: 10 }, (_, i) =>
    art(`${arena}combat-v2/${(i + x) % 3 ? 'win' : 'lose'}.png`, x + 40, 701 + i * 44.5, 39, 38),
  ).join('')
/**
 * The 24 cubs form two crowds of twelve, each in two rows of six; from index 12 on they move 547
 * to the right. Cub 13 stands at 689, 1660.
 */
const arenaPage = () =>
  canvas(
    `${arena}combat-v2/background.webp`,
    `${art(`${arena}combat-v2/selection.png`, 0, 1572, 533, 261)}${art(`${arena}combat/resultHoly.png`, 190, 890, 300, 375, 'object-fit:contain')}${art(`${arena}combat/resultNight.png`, 590, 890, 300, 375, 'object-fit:contain;transform:scaleX(-1)')}
     ${Array.from({ length: 24 }, (_, i) => figure(cycle(cubs, i), 60 + (i % 6) * 82 + (i < 12 ? 0 : 547), 1660 + (Math.floor(i / 6) % 2) * 64, 92)).join('')}
     ${jackpot(20)}${art(`${arena}combat-v2/title.png`, 30, 302, 421, 114)}${balances(68, 189, 289)}${art(`${escape}help.png`, 469, 336, 72, 72)}${text('第 8812 场', 30, 430, 421, 44)}${text('23s', 245, 625, 590, 94)}
     ${[
       [21, 'blue'],
       [943, 'black'],
     ]
       .map(
         ([x = 0, name]) =>
           art(`${arena}combat-v2/recent-rail.png`, Number(x), 569, 119, 640) +
           art(`${arena}combat-v2/${name}-portrait.png`, Number(x), 569, 119, 119) +
           marks(Number(x)) +
           art(`${arena}combat-v2/recent-toggle.png`, Number(x), 1149, 119, 60),
       )
       .join('')}
     ${text('总参与 12,400', 0, 1770, 533, 40)}${text('总参与 9,800', 547, 1770, 533, 40)}${text('本场我的投入', 180, 1890, 720, 36)}${text('1000.00 糖果', 180, 1946, 720, 58)}${art(`${escape}ranking-button.png`, 760, 2034, 114, 124)}${art(`${escape}records-button.png`, 908, 2034, 114, 124)}${art(`${escape}back.png`, 0, 2169, 143, 119)}${stake}`,
  )

/**
 * Each name is also a folder with result.png and card.png, and its position gives the lane and the
 * number on the card.
 */
const cars = ['chiyan', 'yaochi', 'chenxiao', 'youkui', 'zhuofeng', 'xingwan', 'qifeng', 'yinsun', 'maichong', 'benlei']
/**
 * The remainder of i * 397 scatters the cars between x 40 and 459 without chance. The betting
 * panel starts at 1200 and covers the lower lanes, so just the first four cars show whole. Pieces
 * inside the panel count from its own corner: the back button at 1010 lands at 2210.
 */
const racingPage = () =>
  canvas(
    `${racing}ui/road.jpg`,
    `<div style="${at(0, 0, 1080, 228)}background:url(../${racing}ui/background.jpg) 0 0/auto 228px"></div><img src="../${racing}ui/road.jpg" style="${at(0, 228, 1080, 2172)}">${art(`${racing}ui/startLine.png`, 380, 330, 13, 1960)}${art(`${racing}ui/finishLine.png`, 960, 316, 66, 2078)}
     ${cars.map((name, i) => art(`${racing}cars/${name}/result.png`, 40 + ((i * 397) % 420), 348 + i * 202, 250, 156)).join('')}
     ${art(`${racing}ui/trafficFrame.png`, 338, 420, 405, 158)}${art(`${racing}ui/trafficRed.png`, 357, 438, 119, 122)}${art(`${racing}ui/trafficGreen.png`, 482, 439, 117, 120)}${jackpot(60)}${art(`${racing}ui/trendButton.png`, 930, 190, 120, 131)}
     <div style="${at(0, 1200, 1080, 1200)}background:#172634;border-radius:60px 60px 0 0">${['betWinnerSelected', 'betSize', 'betParity', 'betTop3'].map((name, i) => art(`${racing}ui/${name}.png`, 24 + i * 262, 40, 250, 146) + text('×9.7', 24 + i * 262, 140, 250, 30, i ? '' : 'color:#513275')).join('')}${text('猜冠军', 24, 82, 250, 44, 'color:#513275')}
     ${cars.map((name, i) => art(`${racing}cars/${name}/card.png`, 24 + (i % 2) * 522, 220 + Math.floor(i / 2) * 150, 510, 138, 'object-fit:cover;border-radius:24px') + text(`${i + 1} 号车`, 44 + (i % 2) * 522, 256 + Math.floor(i / 2) * 150, 240, 42, 'font-style:italic;text-align:left')).join('')}
     ${art(`${escape}back.png`, 0, 1010, 143, 119)}${art(`${escape}bet-panel.png`, 263, 1010, 556, 119)}${art(`${escape}participate.png`, 509, 971, 310, 194)}</div>`,
  )

/**
 * All parts hang on y, so a row moves as one. The place is a string because the player's own row
 * passes an empty one and has the unranked badge laid there instead.
 */
const row = (name: string, y: number, place: string) =>
  art(`${ranking}row-${name}.png`, 33, y, 1014, 193) +
  text(place, 50, y + 50, 140, 70) +
  art(`${ranking}avatar-base.png`, 212, y + 24, 146, 146) +
  art(`${ranking}avatar-frame.png`, 212, y + 24, 146, 146) +
  text('很长的用户名字', 380, y + 42, 340, 40, 'text-align:left') +
  art(`${ranking}value-panel.png`, 800, y + 72, 216, 48) +
  text('1,280.50', 800, y + 74, 216, 33)
/**
 * Left to right as on a stage, with the winner in the middle. The last value is the medal's width,
 * used to centre it under the avatar at x + 140: for the first, 396 + 140 - 83 = 453.
 */
const podium = [[73, 'second', '142'], [396, 'first', '166'], [759, 'third', '142']] as const // prettier-ignore
const rankingPage = () =>
  canvas(
    `${ranking}background.png`,
    `${art(`${ranking}title.png`, 0, 108, 402, 110)}${balances(460, 133, 289)}
     ${podium.map(([x, name, width]) => art(`${ranking}avatar-base.png`, x + 50, 330, 180, 180) + art(`${ranking}avatar-frame.png`, x + 50, 330, 180, 180) + art(`${signs}ranking/medal-${name}.png`, x + 140 - Number(width) / 2, name === 'first' ? 472 : 511, Number(width), name === 'first' ? 112 : 100) + art(`${ranking}value-panel.png`, x + 32, 672, 216, 52) + text('86,420', x + 60, 676, 170, 34)).join('')}
     ${['first', 'second', 'third', 'normal', 'normal'].map((name, i) => row(name, 942 + i * 208, String(i + 1))).join('')}${row('self', 1982, '')}${art(`${ranking}unranked.png`, 50, 2052, 137, 50)}${art(`${escape}back.png`, 0, 2231, 143, 119)}${art(`${ranking}current.png`, 533, 2230, 512, 121)}`,
  )

/**
 * The scale ties both sizes together: 1080 × .3583 is about 387 and 2400 × .3583 about 860, so
 * change them as one. Scaling from the top left corner keeps the canvas on its section. The
 * z-index lifts text over images, even those written after it.
 */
export const gameStyle = `.game{width:387px;height:860px;background:#1E1838}.game div{position:absolute;transform-origin:0 0;color:#fff;font-weight:bold}.game>div{width:1080px;height:2400px;transform:scale(.3583)}.game p{margin:0;text-align:center;white-space:nowrap;text-shadow:3px 3px 2px #000;z-index:1}`
export const gamePages = () => [escapePage(), arenaPage(), racingPage(), rankingPage()]
