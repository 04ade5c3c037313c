import { render, screen } from '@testing-library/react-native'

import type { VodRoundRecord } from '../model/records'
import { VodResultOverlay } from '../screen/VodResultOverlay'
import { RecentRecordsScreen } from './RecentRecordsScreen'
import { RecordsScreen, type RecordsScreenProps } from './RecordsScreen'

const record = (change: Partial<VodRoundRecord> = {}): VodRoundRecord => ({
  id: 'round-1-CANDY',
  assetCode: 'CANDY',
  status: 'SETTLED',
  payoutAmount: '19.999',
  profitAmount: '-10',
  lossAmount: null,
  immunityRefund: '0',
  period: '03020101',
  createdAt: '2026/03/02 12:00:00',
  ghostRoom: 3,
  bet: '10',
  won: true,
  ...change,
})

const none = () => undefined
const showRecords = (change: Partial<RecordsScreenProps> = {}) =>
  render(
    <RecordsScreen
      history={[]}
      killedCounts={[1, 2, 3, 4, 5, 6, 7, 8]}
      recentRounds={[]}
      loading={false}
      error={null}
      hasMore={false}
      loadingMore={false}
      loadMoreError={null}
      onBack={none}
      onRetry={none}
      onLoadMore={none}
      {...change}
    />,
  )

test('records add up what has been loaded, and say what is not known yet', () => {
  const open = record({ id: 'b', status: 'PLACED', bet: '5', payoutAmount: null, ghostRoom: null })
  showRecords({ history: [record({ payoutAmount: '19.6' }), open] })
  expect(screen.getByLabelText('已加载记录内糖果，投入15，已结算获得19.6')).toBeTruthy()
  expect(screen.getByLabelText('获得，待结算糖果')).toBeTruthy()
  showRecords({ history: [record({ payoutAmount: null })] })
  expect(screen.getByLabelText('已加载记录内糖果，投入10，已结算获得暂无数据')).toBeTruthy()
})

test.each<[Partial<RecordsScreenProps>, string]>([
  [{ loading: true }, '正在加载记录…'],
  [{ error: '网络异常' }, '网络异常'],
  [{}, '暂无参与记录'],
  [{ history: [record()], error: '网络异常' }, '网络异常，已保留加载的记录'],
  [{ history: [record()], hasMore: true, loadMoreError: '超时' }, '重试加载更多'],
  [{ history: [record()] }, '已显示全部记录'],
  [{ history: [record({ ghostRoom: null })] }, '已结算'],
])('records with %j read %s', (change, text) => {
  showRecords(change)
  expect(screen.getByText(text)).toBeTruthy()
})

test('a round of the last ten is shown only when it is told whole', () => {
  const rounds = [
    { period: '03020101', room: 3 },
    { period: ' ', room: 1 },
  ]
  render(<RecentRecordsScreen recentRounds={rounds} loading={false} error={null} onBack={none} onRetry={none} />)
  expect(screen.getAllByLabelText(/^03020101期/)).toHaveLength(8)
  expect(screen.getByLabelText('03020101期，休息区，被入侵')).toBeTruthy()
  expect(screen.getByLabelText('近2场，杂物间，无记录')).toBeTruthy()
})

test.each<[string, VodRoundRecord | null, string[]]>([
  ['won', record(), ['躲避成功', '10.00', '19.99', '净收益', '-10.00']],
  [
    'lost with a refund',
    record({ won: false, assetCode: 'GOLD', immunityRefund: '0.5', lossAmount: '9.5', payoutAmount: '0.5' }),
    ['躲避失败', '被击杀，免伤返还', '实际损失', '9.5'],
  ],
  [
    'lost, the loss not told',
    record({ won: false, profitAmount: null, payoutAmount: null }),
    ['净收益', '待同步', '—'],
  ],
  ['only watched', null, ['本轮未参与', '您未参与本轮，本轮无个人奖励']],
])('the result of a round that was %s', (_, shown, texts) => {
  render(<VodResultOverlay ghostRoom={0} record={shown} onClose={none} />)
  expect(screen.getByText('【办公室】')).toBeTruthy()
  for (const text of texts) expect(screen.getAllByText(text).length).toBeGreaterThan(0)
})
