import config from '../../app.config'
import { appFontSources } from './fonts.web'

test('the phone’s package brings every font that a browser loads', () => {
  const settings = config.plugins?.find(plugin => plugin[0] === 'expo-font')?.[1]
  const families = settings.android.fonts.map((font: { fontFamily: string }) => font.fontFamily)
  expect(families).toEqual(Object.keys(appFontSources))
})
