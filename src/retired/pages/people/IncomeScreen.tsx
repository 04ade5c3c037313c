import { useState, useSyncExternalStore } from 'react'

import { formatDisplayDate } from '#/features/account/frame/displayFormats'
import { TabBar } from '#/ui/list/TabBar'
import { IconButton } from '#/ui/press/Buttons'
import { Card, Line, Words } from '../frame/Card'
import { PageFoot, PlainPage } from '../frame/FormPage'
import { PagedRows } from '../frame/PagedRows'
import { RowList } from '../frame/RowList'
import { useReload } from '../frame/useConnection'
import { StarStoneIcon } from '../gems/AssetPicture'
import { useRetiredSession } from '../operations'
import { PersonLine } from './PersonLine'
import { type Contributor, readIncentiveDetail } from './protocol'
import { useBeijingDay } from './useBeijingDay'

type IncentiveDetail = ReturnType<typeof readIncentiveDetail>

export const IncomeScreen = () => {
  const [team, setTeam] = useState('1')
  // What today and yesterday earned is another list tomorrow.
  const day = useBeijingDay()
  return <TeamIncome key={`${team}/${day}`} team={team} onTeam={setTeam} />
}

const TeamIncome = ({ team, onTeam }: { team: string; onTeam: (team: string) => void }) => {
  const { getIncentiveDetail } = useRetiredSession()
  const [list] = useState(
    () =>
      new PagedRows<Contributor, IncentiveDetail>(
        async (offset, last) =>
          readIncentiveDetail(await getIncentiveDetail(Number(team), offset, last?.limit), Number(team)),
        ({ userId }) => userId,
      ),
  )
  const reload = useReload(list.refresh)
  const { page, loading } = useSyncExternalStore(list.subscribe, list.getSnapshot, list.getSnapshot)
  return (
    <PlainPage
      title="激励收益"
      right={<IconButton icon="refresh" label="刷新激励收益" disabled={loading} onPress={reload} />}
    >
      <TabBar
        tabs={['1', '2'].map((value, at) => ({ value, label: `激励${value}队 (${page?.counts[at] ?? '--'})` }))}
        selected={team}
        onSelect={onTeam}
      />
      {page?.hasUnknownAmounts ? (
        <Words accessibilityLiveRegion="polite" style={{ textAlign: 'center' }}>
          部分收益暂不可用，请稍后刷新
        </Words>
      ) : null}
      <RowList
        fresh
        endless
        list={list}
        empty="暂无好友"
        row={({ name, avatarUrl, registeredAt, today, yesterday }) => (
          <Card>
            <PersonLine name={name} avatarUrl={avatarUrl} notes={[formatDisplayDate(registeredAt)]} />
            <Amount label="今日贡献" value={today} />
            <Amount label="昨日贡献" value={yesterday} />
          </Card>
        )}
      />
      <PageFoot>
        <Amount isTotal label="本队今日激励" value={page?.today} />
        <Amount isTotal label="本队昨日激励" value={page?.yesterday} />
      </PageFoot>
    </PlainPage>
  )
}

/** Breaks into two lines where the amount leaves its label no room. */
const Amount = ({ label, value = '--', isTotal = false }: { label: string; value?: string; isTotal?: boolean }) => (
  <Line style={{ flexWrap: 'wrap' }}>
    <Words>{label}</Words>
    <Line>
      {isTotal ? <StarStoneIcon /> : null}
      <Words as="amount" selectable>
        {value}
      </Words>
    </Line>
  </Line>
)
