import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

import type { Product } from './row'

const packages = 'node_modules/@expo-google-fonts/'
const ascii = Array.from({ length: 95 }, (_, i) => String.fromCharCode(32 + i)).join('')
const punctuation = '，。、；：？！“”‘’（）《》【】—…·￥¥％＋－×÷→←↑↓℃'

/** The 3,755 characters of the first level of the national standard. */
const common = () => {
  const rows = Array.from({ length: 0xd8 - 0xb0 }, (_, row) => row + 0xb0)
  const bytes = rows.flatMap(row =>
    Array.from({ length: row === 0xd7 ? 89 : 94 }, (_, cell) => [row, cell + 0xa1]).flat(),
  )
  return new TextDecoder('gb18030').decode(new Uint8Array(bytes))
}

/** Every character outside ASCII that the app's own texts use. */
const written = () => {
  const characters = new Set<string>()
  const read = (folder: string) => {
    for (const entry of readdirSync(folder, { withFileTypes: true })) {
      const path = join(folder, entry.name)
      if (entry.isDirectory()) read(path)
      else if (/\.tsx?$/.test(entry.name) && !/\.test\./.test(entry.name))
        for (const character of readFileSync(path, 'utf8').replace(/[\x00-\x7f]+/g, '')) characters.add(character)
    }
  }
  read('src')
  return [...characters].sort().join('')
}

let inSource: string | undefined
const source = () => (inSource ??= written())

const font = (file: string, made: string, characters: () => string): Product => ({
  file,
  from: () => made + characters(),
  make: async () => {
    const { default: subsetFont } = await import('subset-font')
    return subsetFont(readFileSync(packages + made), characters(), { targetFormat: 'truetype' })
  },
})

const noto = (weight: string) => `noto-sans-sc/${weight}/NotoSansSC_${weight}.ttf`
const texts = () => ascii + punctuation + source()

export const fonts: Product[] = [
  font('assets/fonts/CandyRounded.ttf', 'zcool-kuaile/400Regular/ZCOOLKuaiLe_400Regular.ttf', () => texts() + common()),
  font(
    'assets/fonts/CandyHandwritten.ttf',
    'ma-shan-zheng/400Regular/MaShanZheng_400Regular.ttf',
    () => ascii + '未激活',
  ),
  font('assets/fonts/HalvaneSans-Regular.ttf', noto('400Regular'), texts),
  font('assets/fonts/HalvaneSans-Medium.ttf', noto('500Medium'), texts),
  font('assets/fonts/HalvaneSans-Bold.ttf', noto('700Bold'), texts),
  font('assets/fonts/HalvanePromo.ttf', noto('900Black'), texts),
  font(
    'font/ruizichaopaiqingtianjian-shantejihei.ttf',
    'zcool-qingke-huangyou/400Regular/ZCOOLQingKeHuangYou_400Regular.ttf',
    () => texts() + '发现新版本青岚赤焰',
  ),
]
