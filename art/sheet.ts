import { statSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

import { gamePages, gameStyle } from './gamePages'
import { rows } from './manifest'
import { isPicture } from './manifest/row'

const sky = 'linear-gradient(#8B83F5, #C3CCFD 60%, #EFE5FD)'

/** The ground that each folder's pictures live on; the first that fits counts. */
const grounds: [path: string, ground: string][] = [
  ['sport-home/art-v2/wordmark', '#8B83F5'],
  ['sport-home/art-v2/', '#F5EFFC'],
  ['sport-home/', sky],
  ['team-invite', '#7652B4'],
  ['lifestyle/', '#F5EFFC'],
  ['blind-box/', 'linear-gradient(#D9E7FF, #E9DAFF, #F7C9F8)'],
  ['assets/app/', '#8B83F5'],
  ['game/', '#2F2656'],
  ['', '#FFFFFF'],
]

const picture = (file: string, width: number, style = '') => `<img src="../${file}" style="width:${width}px;${style}">`

const card = (file: string, width: number, height: number) => {
  const ground = grounds.find(([path]) => file.includes(path))?.[1] ?? ''
  return `<figure><div style="background:${ground}">${picture(file, width / 3)}${picture(file, Math.min(width, 480))}</div>
    <figcaption>${file.split('/').pop()}<br>${width} × ${height}, ${Math.round(statSync(file).size / 1024)} kB</figcaption></figure>`
}

const home = 'assets/sport-home/art-v2/'
const life = 'assets/lifestyle/'
const tabs = ['sneaker', 'flame', 'bag', 'gift', 'gamepad', 'profile']
const periwinkle = new Set(['bag', 'gamepad', 'profile'])
const words = ['运动', '激励', '商城', '盲盒', '娱乐', '我的']

const bar = (selected: number) =>
  `<nav>${tabs.map((name, i) => `<span class="${i === selected ? 'on' : ''}">${picture(`${home}${name}${i !== selected ? '-grey' : periwinkle.has(name) ? '-lit' : ''}.webp`, i === selected ? 32 : 26)}${words[i]}</span>`).join('')}</nav>`

const pill = (icon: string, amount: string) => `<b class="pill">${picture(icon, 32)}${amount}</b>`
const page = (selected: number, wordmark: string, accessory: string, content: string) =>
  `<section style="background:url(../${home}sky-background.webp) center/cover"><header>${picture(`${home}${wordmark}.webp`, 102)}${accessory}</header>${content}${bar(selected)}</section>`

const tile = (file: string, title: string, text: string, style: string) =>
  `<div class="tile" style="background-image:url(../${life}shop/${file}.webp);${style}"><b>${title}</b>${text}</div>`
const buttons = [
  ['crown', '大玩家'],
  ['upgrade', '升级'],
  ['invite', '邀请'],
] as const
const goods = [1, 2, 3, 4].map(
  i =>
    `<div class="good">${picture(`local-service/pictures/products/0${i}.webp`, 170)}<b>${picture(`${life}asset-icons/voucher.webp`, 18)} 199</b></div>`,
)

const race = `<div class="race" style="background-image:url(../assets/game/vori-duva-vov-ezur/ui/background.jpg)"><b>razo</b>十车竞速 · 四种竞猜${picture('assets/game/vori-duva-vov-ezur/cars/yaochi/result.png', 206)}</div>`

const pages = () => [
  page(
    0,
    'wordmark',
    picture(`${home}rule.webp`, 26) + pill(`${home}star-equity.webp`, '1,280.5'),
    `${picture('assets/sport-home/character-active.webp', 360)}<div class="row">${buttons.map(([name, word]) => `<span>${picture(`${home}${name}.webp`, 44)}${word}</span>`).join('')}</div>`,
  ),
  page(0, 'wordmark', picture(`${home}rule.webp`, 26), picture('assets/sport-home/character-inactive.webp', 360)),
  page(
    1,
    'wordmark-incentive',
    pill(`${life}asset-icons/candy.webp`, '86,420.00'),
    `<div class="jar"><i style="background-image:url(../${life}candy-fill.webp)"></i>${picture(`${life}candy-vault-refined.webp`, 287)}<em>剩余可瓜分<br><b>62.40%</b></em></div>`,
  ),
  page(
    2,
    'wordmark-shop',
    '',
    `<div class="tiles">${tile('ai-market', 'Ai购', '自动参与', 'grid-row:span 2')}${tile('cloud-market', '糖果云购', '满员开奖', '')}${tile('flash-market', '秒杀', '限时抢购', '')}</div><div class="goods">${goods.join('')}</div>`,
  ),
  page(
    4,
    'wordmark-entertainment',
    '',
    ['da-tao-sha-entry-clean', 'street-combat-entry-b']
      .map(name => picture(`${life}entertainment/${name}.webp`, 361, 'border-radius:20px;margin:8px 16px'))
      .join('') + race,
  ),
  page(
    5,
    'wordmark-profile',
    pill(`${life}asset-icons/gold.webp`, '320'),
    `<div class="team">${picture(`${life}team-invite.webp`, 160)}</div><div class="row card">${['address', 'parcel', 'truck'].map(name => `<span>${picture(`${life}account-v2/order-${name}.webp`, 40)}</span>`).join('')}</div>${picture(`${life}shop/flash-shopping.webp`, 240)}${picture(`${life}shop/cloud-shopping.webp`, 156)}`,
  ),
  page(3, 'wordmark-blind-box', '', picture('assets/blind-box/hero.webp', 230, 'margin:120px 80px')),
]

const style = `@font-face{font-family:H;src:url(../assets/fonts/HalvaneSans-Bold.ttf)}@font-face{font-family:P;src:url(../font/ruizichaopaiqingtianjian-shantejihei.ttf)}body{font:12px H,sans-serif;margin:16px;background:#fff;color:#12131A}img{vertical-align:middle}figure{display:inline-block;margin:6px;vertical-align:top}figure div{padding:8px;border-radius:8px}figure img{margin:4px}
section{position:relative;display:inline-block;vertical-align:top;width:393px;height:852px;margin:8px;overflow:hidden;border-radius:28px}header{display:flex;align-items:center;gap:8px;padding:58px 16px 8px}
.pill{margin-left:auto;display:flex;align-items:center;gap:6px;padding:4px 14px 4px 6px;border-radius:30px;color:#fff;font-size:18px;background:linear-gradient(90deg,#A17DE7,#7652B4,#66449B)}
nav{position:absolute;left:12px;right:12px;bottom:14px;height:70px;border-radius:35px;background:#F5EFFC;display:flex;justify-content:space-around;align-items:center;font-size:11px;color:#6D6F78}nav span,.row span{display:flex;flex-direction:column;align-items:center;gap:4px}.on{color:#6950E8;font-weight:bold}
.row{display:flex;justify-content:space-around;padding:12px 40px;font-weight:bold}.card{margin:12px 16px;background:#fff;border-radius:20px}.jar{position:relative;width:287px;height:448px;margin:60px auto}.jar img{position:absolute;height:448px}.jar i{position:absolute;left:20px;right:20px;top:190px;bottom:108px;background-size:cover;background-position:bottom;border-radius:0 0 50px 50px}.jar em{position:absolute;left:29px;right:40px;top:170px;padding:8px;border-radius:16px;text-align:center;background:#ffffffd9;font:14px H}.jar em b{font-size:36px}
.tiles{display:grid;grid-template-columns:1fr 1fr;grid-template-rows:93px 93px;gap:10px;padding:14px 20px}.tile{border-radius:18px;background-size:cover;background-position:center;padding:14px;color:#513275}.tile b{display:block;font-size:20px}.goods{display:grid;grid-template-columns:1fr 1fr;gap:10px;padding:0 20px}.good{background:#fff;border-radius:16px;overflow:hidden;font-size:16px}.race{position:relative;overflow:hidden;width:345px;height:144px;margin:8px 16px;padding-left:16px;border-radius:20px;background-size:cover;background-position:center;display:flex;flex-direction:column;justify-content:center;color:#fff;text-shadow:0 0 3px #173D55}.race b{font:30px P;color:#FFE542;text-shadow:1px 2px 3px #4E350D}.race img{position:absolute;right:-4px;bottom:-6px}.team{margin:8px 16px;height:150px;border-radius:24px;background:linear-gradient(90deg,#A17DE7,#66449B);text-align:right}`

/** Every picture on its ground, small and large, under the pages that decide. */
export const writeSheet = (films: string[] = []) => {
  const pictures = rows.filter(isPicture)
  const folders = [...new Set(pictures.map(({ file }) => dirname(file)))]
  const groups = folders.map(
    folder =>
      `<h2>${folder}</h2>${pictures
        .filter(({ file }) => dirname(file) === folder)
        .map(({ file, width, height }) => card(file, width, height))
        .join('')}`,
  )
  const sounds = rows
    .filter(({ file }) => /\.(ogg|wav)$/.test(file))
    .map(({ file }) => `<p><audio controls loop src="../${file}"></audio> ${file}</p>`)
  const strips = films.map(file => `<p>${file.split('/').pop()}<br><img src="../${file}" style="max-width:100%"></p>`)
  writeFileSync(
    'art/sheet.html',
    `<!doctype html><meta charset="utf-8"><title>Contact sheet</title><style>${style}${gameStyle}</style>${[...pages(), ...gamePages()].join('')}${groups.join('')}<h2>Sounds</h2>${sounds.join('')}<h2>Figures in motion</h2>${strips.join('')}`,
  )
}
