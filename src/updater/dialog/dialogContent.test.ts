import { type ReleaseDecision, readReleaseDecision } from '../releaseDecision'
import { idleUpdater, type UpdatePhase } from '../updaterState'
import { dialogContent } from './dialogContent'

const content = (phase: UpdatePhase, decision: object, change: object = {}) =>
  dialogContent({ ...idleUpdater, phase, decision: decision as ReleaseDecision, ...change })

test('only an optional update that waits for the user can be put off', () => {
  const optional = { action: 'OPTIONAL_STORE_UPDATE' }
  const forced = { action: 'FORCE_STORE_UPDATE' }
  expect(content('native-update', optional)).toMatchObject({ title: '发现新版本', canDismiss: true })
  expect(content('native-downloading', optional, { progress: 1.2 })).toMatchObject({ progress: 1, canDismiss: false })
  expect(content('native-update', forced)).toMatchObject({ title: '需要更新应用', canDismiss: false })
})

test('safe mode speaks with the service’s words, as far as there are any', () => {
  const detail = (message: unknown) => {
    const decision = readReleaseDecision({ action: 'SAFE_MODE', message, latestVersion: '2.0' })
    return content('safe-mode', decision)
  }
  expect(detail('预计 08:00 恢复')).toMatchObject({ detail: '预计 08:00 恢复', version: '' })
  expect(detail('  ').detail).toBe('当前服务正在维护，请稍后再试。')
  expect(detail('长'.repeat(300)).detail).toHaveLength(240)
})

test.each([[{ action: 'none' }], [[]], [null]])('%j is no decision', reply =>
  expect(() => readReleaseDecision(reply)).toThrow('Missing or invalid release action.'),
)
