import type { PHONES } from './browser'
import { openApp } from './app'
import { DEMO_PHONE, signIn } from './steps'

/** Takes a picture of one page as the signed-in user sees it; "-" as phone number stays signed out. */
const takePicture = async () => {
  const [path = '/', file = 'page.png', phone = DEMO_PHONE, size = 'small'] = process.argv.slice(2)
  const app = await openApp()
  try {
    const page = await app.phone(phone === '-' ? path : '/', size as keyof typeof PHONES)
    page.on('pageerror', error => console.error(error))
    if (phone !== '-') {
      await signIn(page, phone)
      await page.goto(app.url + path)
    }
    await page.waitForTimeout(4000)
    await page.screenshot({ path: file })
  } finally {
    await app.close()
  }
}

void takePicture()
