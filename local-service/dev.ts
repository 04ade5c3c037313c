import { spawn } from 'node:child_process'
import { startLocalService } from './server/service'

const APP_PORT = 8081

/** Starts the local service and the app's development server, which opens the browser. */
const start = async () => {
  const service = await startLocalService({ port: 8787, control: true })
  const address = `http://localhost:${APP_PORT}`
  console.log(`
  沐禾      ${address}
  走路      ${service.apiUrls[0]}/steps?app=${address}
  手机号    13800000001（演示用户）、13800000002 至 13800000005；其他号码用邀请码 PW1000001 注册
  验证码    123456
  交易密码  123456
`)
  const app = spawn('npx', ['expo', 'start', '--web', '--port', String(APP_PORT), ...process.argv.slice(2)], {
    stdio: 'inherit',
    env: { ...process.env, EXPO_OFFLINE: '1', EXPO_PUBLIC_BOOTSTRAP_URLS: service.bootstrapUrls.join(',') },
  })
  app.on('exit', async code => {
    await service.stop()
    process.exit(code ?? 0)
  })
}

void start()
