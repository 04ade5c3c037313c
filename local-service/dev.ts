import { spawn, spawnSync } from 'node:child_process'
import { createServer } from 'node:net'
import { startLocalService } from './server/service'

const APP_PORT = 8081

/** Expo would go on without the app, or at another address than the printed one. */
const assertFree = (port: number) =>
  new Promise<void>((resolve, reject) => {
    const probe = createServer().once('error', reject)
    probe.listen(port, () => probe.close(() => resolve()))
  })

/** Where Linux has no browser to open, Expo would end with an error. */
const opensBrowser = () => {
  const { env, platform } = process
  if (platform !== 'linux' || env.BROWSER || env.WSL_DISTRO_NAME) return true
  return Boolean(env.DISPLAY || env.WAYLAND_DISPLAY) && !spawnSync('xdg-open', ['--version']).error
}

/** Starts the local service and the app's development server, which opens the browser. */
const start = async () => {
  await assertFree(APP_PORT)
  const service = await startLocalService({ port: 8787, control: true })
  const address = `http://localhost:${APP_PORT}`
  console.log(`
  沐禾      ${address}
  走路      ${service.apiUrls[0]}/steps?app=${address}
  手机号    13800000001（演示用户）、13800000002 至 13800000005；其他号码用邀请码 PW1000001 注册
  验证码    123456
  交易密码  123456
`)
  const expo = [require.resolve('expo/bin/cli'), 'start', '--web', '--port', String(APP_PORT)]
  const app = spawn(process.execPath, [...expo, ...process.argv.slice(2)], {
    stdio: 'inherit',
    env: {
      ...process.env,
      ...(opensBrowser() ? {} : { BROWSER: 'none' }),
      EXPO_OFFLINE: '1',
      EXPO_PUBLIC_BOOTSTRAP_URLS: service.bootstrapUrls.join(','),
    },
  })
  // Whatever ends this process ends the app's server first.
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => app.kill(signal))
  app.on('exit', async code => {
    await service.stop()
    process.exit(code ?? 0)
  })
}

start().catch((error: NodeJS.ErrnoException & { port?: number }) => {
  console.error(error.code === 'EADDRINUSE' ? `端口 ${error.port} 已被占用，应用可能已在别处启动` : error)
  process.exit(1)
})
