const fonts = 'node_modules/@expo-google-fonts/'

export const faces = {
  kuaile: { family: 'ZCOOL KuaiLe', weight: 400, file: `${fonts}zcool-kuaile/400Regular/ZCOOLKuaiLe_400Regular.ttf` },
  qingke: {
    family: 'ZCOOL QingKe HuangYou',
    weight: 400,
    file: `${fonts}zcool-qingke-huangyou/400Regular/ZCOOLQingKeHuangYou_400Regular.ttf`,
  },
  noto: { family: 'Noto Sans SC', weight: 900, file: `${fonts}noto-sans-sc/900Black/NotoSansSC_900Black.ttf` },
}

interface Lettering {
  face?: keyof typeof faces
  fill?: string
  /** A rim of this width stands around every stroke. */
  rim?: number
  rimColour?: string
  anchor?: 'start' | 'middle' | 'end'
  spacing?: number
  more?: string
}

export const lettering = (text: string, x: number, y: number, size: number, style: Lettering = {}) => {
  const {
    face = 'kuaile',
    fill = '#fff',
    rim = 0,
    rimColour = '#5A3FB0',
    anchor = 'start',
    spacing = 0,
    more = '',
  } = style
  const { family, weight } = faces[face]
  const common = `x="${x}" y="${y}" font-family="${family}" font-weight="${weight}" font-size="${size}" text-anchor="${anchor}" letter-spacing="${spacing}" ${more}`
  // The rim lies under all letters, so that no letter's rim cuts its neighbour.
  const rimmed = rim
    ? `<text ${common} fill="${rimColour}" stroke="${rimColour}" stroke-width="${rim * 2}" stroke-linejoin="round">${text}</text>`
    : ''
  return `${rimmed}<text ${common} fill="${fill}">${text}</text>`
}
