/*
 * Command line tool that starts the app with its local service, signs in if asked to, opens one
 * path and saves what the phone shows.
 */
import { PHONES } from './browser'
import { openApp } from './app'
import { DEMO_PHONE, signIn } from './steps'
import { setTextScale, type TextScale, textScales } from './textScale'

/** Takes a picture of one page as the signed-in user sees it; "-" as phone number stays signed out. */
const takePicture = async () => {
  // The arguments go by position: to choose a size, the path, file and phone number must be given
  // too.
  const [path = '/', file = 'page.png', phone = DEMO_PHONE, size = 'small', text] = process.argv.slice(2)
  if (!(size in PHONES)) throw new Error(`A phone is one of ${Object.keys(PHONES).join(', ')}`)
  if (text && !textScales.includes(Number(text) as TextScale)) throw new Error(`Text is ${textScales.join(', ')}`)
  const app = await openApp()
  try {
    const page = await app.phone('/', size as keyof typeof PHONES)
    page.on('pageerror', error => console.error(error))
    if (phone !== '-') await signIn(page, phone)
    if (text) await setTextScale(page, Number(text) as TextScale)
    // The path is appended as it is and so needs its leading slash.
    await page.goto(app.url + path)
    await page.waitForTimeout(4000)
    // Holds the visible window only, not what lies below the fold.
    await page.screenshot({ path: file })
  } finally {
    await app.close()
  }
}

void takePicture()
