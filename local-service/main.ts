/*
 * Starts the local service from the command line, then prints in Chinese where to reach it and
 * which accounts and codes to sign in with. A failed start ends the process with exit code 1.
 */
import { parseArgs } from 'node:util'
import { SMS_CODE, startLocalService } from './index'

/**
 * Parsing is strict by default, so an unknown option throws here, before main runs and outside its
 * catch.
 */
const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '8787' },
    control: { type: 'boolean', default: false },
    fast: { type: 'boolean', default: false },
    web: { type: 'string' },
  },
})

const main = async () => {
  const { control, fast, web } = values
  const service = await startLocalService({ port: Number(values.port), control, fast, web })
  const [address = ''] = service.apiUrls
  console.log(`
  ${web ? `打开应用      ${address}` : `服务地址      ${service.apiUrls.join('  ')}`}
  手机号        13800000001（演示账户）  13800000002（好友）  13800000003（新用户）
                13800000004（限制转出）  13800000005（极端数据）
  短信验证码    ${SMS_CODE}
  交易密码      123456
  新手机号注册  邀请码 ${service.world.users.must(100001).inviteCode}
${service.controlUrl ? `  控制端口      ${service.controlUrl}\n` : ''}`)
}

main().catch((error: NodeJS.ErrnoException & { port?: number }) => {
  console.error(error.code === 'EADDRINUSE' ? `端口 ${error.port} 已被占用，请用 --port 换一个` : error)
  process.exit(1)
})
