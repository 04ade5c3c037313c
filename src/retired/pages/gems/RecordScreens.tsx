import { useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { formatDisplayDateTime } from '#/features/account/frame/displayFormats'
import { Avatar } from '#/ui/picture/Avatar'
import { glaze } from '#/ui/theme'
import { Card, Line, Words } from '../frame/Card'
import { PlainPage } from '../frame/FormPage'
import { PagedRows, type RowsPage } from '../frame/PagedRows'
import { TabbedRows } from '../frame/RowList'
import { useRetiredSession } from '../operations'
import { StarStoneIcon } from './AssetPicture'
import { type GemRow, readGemRecords, readGiftRecords } from './records'

interface RecordsProps {
  title: string
  tabs: readonly [label: string, empty: string][]
  offline?: string
  /** The server counts the tabs from 1. */
  load: (type: number, offset: number) => Promise<RowsPage<GemRow>>
}

const Records = ({ title, tabs, offline, load }: RecordsProps) => {
  const [lists] = useState(() =>
    tabs.map(([label, empty], at) => ({
      label,
      empty,
      list: new PagedRows<GemRow>(
        offset => load(at + 1, offset),
        ({ key }) => key,
      ),
    })),
  )
  return (
    <PlainPage title={title}>
      <TabbedRows tabs={lists} offline={offline} row={record => <RecordRow {...record} />} />
    </PlainPage>
  )
}

const RecordRow = ({ title, detail, occurredAt, change, avatarUrl, isPersonal }: GemRow) => (
  <Card>
    <Line>
      {isPersonal || avatarUrl ? <Avatar uri={avatarUrl} /> : <StarStoneIcon size={29} />}
      <View style={styles.words}>
        <Words as="text" numberOfLines={1}>
          {title}
        </Words>
        {detail ? <Words numberOfLines={1}>{detail}</Words> : null}
        <Words>{formatDisplayDateTime(occurredAt)}</Words>
      </View>
      <Words as="amount" style={change.startsWith('-') && styles.outgoing}>
        {change}
      </Words>
    </Line>
  </Card>
)

export const GiftRecordsScreen = () => {
  const { getGiftRecords } = useRetiredSession()
  return (
    <Records
      title="赠送记录"
      tabs={[
        ['全部', '暂无赠送记录'],
        ['我赠出的', '暂无赠送记录'],
        ['我收到的', '暂无赠送记录'],
      ]}
      load={async (type, offset) => readGiftRecords(await getGiftRecords(type, offset))}
    />
  )
}

export const RecordsScreen = () => {
  const { getAssetRecords } = useRetiredSession()
  return (
    <Records
      title="宝石记录"
      tabs={[
        ['获得', '暂无获得记录'],
        ['消耗', '暂无消耗记录'],
        ['赠送记录', '暂无赠送记录'],
      ]}
      offline="宝石记录暂时无法加载，请检查网络后重试"
      load={async (type, offset) => readGemRecords(await getAssetRecords(type, offset))}
    />
  )
}

const styles = StyleSheet.create({ words: { flex: 1, minWidth: 0 }, outgoing: { color: glaze.danger } })
