import type { UpdatePhase, UpdaterState } from '../updaterState'

export const NEW_VERSION = '发现新版本'

type Copy = readonly [title: string, detail: string]

const copies: Partial<Record<UpdatePhase, Copy>> = {
  downloading: ['正在更新', '正在下载最新内容，请保持网络连接。'],
  restarting: ['正在重新启动', '更新已完成，即将重新进入沐禾。'],
  'native-downloading': ['正在下载新版本', '下载完成后将自动校验安装包，请保持网络连接。'],
  'native-verifying': ['正在校验安装包', '正在检查安装包完整性和签名，请稍候。'],
  'native-permission': ['需要安装权限', '请允许沐禾安装此来源的应用，授权后将自动继续。'],
  'native-installing': ['等待确认安装', '请在系统安装界面确认更新；如未打开，可以重新尝试。'],
}

export const updateCopy = ({ phase, decision, nativeError }: UpdaterState): Copy => {
  const known = copies[phase]
  if (known) return known
  if (phase === 'native-update-error') return ['更新未完成', nativeError || '安装包更新失败，请稍后重试。']
  if (phase === 'safe-mode') return ['服务维护中', decision?.message || '当前服务正在维护，请稍后再试。']
  if (decision?.action === 'FORCE_STORE_UPDATE') return ['需要更新应用', '请安装最新版本后继续使用。']
  return [NEW_VERSION, '新版本已准备好，更新后即可继续体验。']
}

const postponable: readonly UpdatePhase[] = [
  'native-update',
  'native-permission',
  'native-installing',
  'native-update-error',
]

const waitLabels: Partial<Record<UpdatePhase, string>> = {
  restarting: '正在应用更新',
  'native-verifying': '正在安全校验',
}

const isDownload = (phase: UpdatePhase) => phase === 'downloading' || phase === 'native-downloading'

const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

export const dialogVisible = ({ phase }: UpdaterState) => phase !== 'idle' && phase !== 'checking'

/** Everything that the dialog says about the updater's state. */
export const dialogContent = (state: UpdaterState) => {
  const { phase, decision, progress } = state
  const [title, detail] = updateCopy(state)
  const offer = phase === 'safe-mode' ? null : decision
  return {
    title,
    detail,
    version: textOf(offer?.latestVersion),
    releaseNotes: textOf(offer?.releaseNotes),
    /** Absent unless something downloads. */
    progress: isDownload(phase) ? Math.min(1, Math.max(0, progress)) : undefined,
    waitLabel: waitLabels[phase],
    isError: phase === 'native-update-error',
    canDismiss: decision?.action === 'OPTIONAL_STORE_UPDATE' && postponable.includes(phase),
  }
}
