import { readdirSync, readFileSync } from 'node:fs'

import type { Product } from './row'

const fonts = ['zcool-kuaile', 'zcool-qingke-huangyou', 'ma-shan-zheng', 'noto-sans-sc']

// Some packages name this licence but carry no text of it.
const mit = `MIT License

Permission is hereby granted, free of charge, to any person obtaining a copy of this software and associated documentation files (the "Software"), to deal in the Software without restriction, including without limitation the rights to use, copy, modify, merge, publish, distribute, sublicense, and/or sell copies of the Software, and to permit persons to whom the Software is furnished to do so, subject to the following conditions:

The above copyright notice and this permission notice shall be included in all copies or substantial portions of the Software.

THE SOFTWARE IS PROVIDED "AS IS", WITHOUT WARRANTY OF ANY KIND, EXPRESS OR IMPLIED, INCLUDING BUT NOT LIMITED TO THE WARRANTIES OF MERCHANTABILITY, FITNESS FOR A PARTICULAR PURPOSE AND NONINFRINGEMENT. IN NO EVENT SHALL THE AUTHORS OR COPYRIGHT HOLDERS BE LIABLE FOR ANY CLAIM, DAMAGES OR OTHER LIABILITY, WHETHER IN AN ACTION OF CONTRACT, TORT OR OTHERWISE, ARISING FROM, OUT OF OR IN CONNECTION WITH THE SOFTWARE OR THE USE OR OTHER DEALINGS IN THE SOFTWARE.
`

interface Installed {
  license?: string
  dev?: boolean
  optional?: boolean
  devOptional?: boolean
}

/** The packages that the app is built from, under the texts that they share. */
const packages = () => {
  const installed: Record<string, Installed> = JSON.parse(readFileSync('package-lock.json', 'utf8')).packages
  const namesByText = new Map<string, string[]>()
  for (const [folder, { license = '', dev, optional, devOptional }] of Object.entries(installed)) {
    if (!folder || dev || optional || devOptional) continue
    const file = readdirSync(folder).find(name => /^licen[cs]e(\.(md|txt))?$/i.test(name))
    const licence = file ? readFileSync(`${folder}/${file}`, 'utf8').trim() : license === 'MIT' ? mit : license
    namesByText.set(licence, [...(namesByText.get(licence) ?? []), folder.replace(/.*node_modules\//, '')])
  }
  return [...namesByText].map(([licence, names]) => `${[...new Set(names)].join(', ')}\n\n${licence}\n`)
}

const text = () => {
  const { author, license }: { author: { name: string; url: string }; license: { title: string } } = JSON.parse(
    readFileSync('node_modules/@iconify-json/fluent-emoji/info.json', 'utf8'),
  )
  const icons = `Fluent Emoji icons, ${author.name}, ${author.url}, ${license.title}\nCopyright (c) ${author.name}\n\n${mit}`
  const apache = readFileSync('node_modules/typescript/LICENSE.txt', 'utf8')
  const outlines = [
    `Ionicons, https://ionic.io/ionicons\nCopyright (c) 2015-present Ionic\n\n${mit}`,
    `Material Design Icons, https://pictogrammers.com, and Material Icons, https://fonts.google.com/icons\n\n${apache}`,
  ]
  const faces = fonts.map(name => {
    const licence = readFileSync(`node_modules/@expo-google-fonts/${name}/LICENSE_FONT`, 'utf8')
    return `Font ${name}\n\n${licence}`
  })
  return [icons, ...outlines, ...faces, ...packages()].join(`\n${'-'.repeat(72)}\n\n`)
}

export const licences: Product[] = [{ file: 'assets/licences.txt', from: text, make: async () => text() }]
