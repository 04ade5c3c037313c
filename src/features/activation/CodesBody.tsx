import { setStringAsync } from 'expo-clipboard'
import { Platform, StyleSheet, Text, View } from 'react-native'

import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { PAST_THE_END } from '#/ui/list/Paging'
import { TabBar } from '#/ui/list/TabBar'
import { TextButton } from '#/ui/press/Buttons'
import { EmptyState } from '#/ui/state/PageStates'
import { displayDate } from '#/ui/text/displayDate'
import { FitText } from '#/ui/text/FitText'
import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle, palette, rowLineStyle } from '#/ui/theme'

import {
  type ActivationCode,
  type CodePageData,
  type CodeSelection,
  type CodeStock,
  maskStockCode,
} from './activationCodes'

const tabs = [
  { value: 'personal', label: '自用码' },
  { value: 'stock', label: '库存' },
] as const

export interface CodeListProps {
  /** The selected list, once it has been read. */
  data?: CodePageData
  /** The last that was read of the page, whichever list it was for. */
  known?: CodePageData
  selection: CodeSelection
  onSelect: (change: Partial<CodeSelection>) => void
  /** A new operation may begin. */
  canAct: boolean
}

const Counts = ({ stockCount, personalUnusedCount, personalUsedCount }: CodeStock) => (
  <View style={styles.counts}>
    {[
      { label: '库存', count: stockCount },
      { label: '自用待使用', count: personalUnusedCount },
      { label: '已使用', count: personalUsedCount },
    ].map(({ label, count }) => (
      <View key={label} style={styles.figure} accessible accessibilityLabel={`${label} ${count}`}>
        <FitText style={styles.count}>{count}</FitText>
        <Text style={[styles.note, styles.centred]}>{label}</Text>
      </View>
    ))}
  </View>
)

interface CodeRowProps {
  row: ActivationCode
  inStock: boolean
  onCopy: () => void
  /** Left out when the partner is awake, or nobody knows yet. */
  onUse?: () => void
  canUse: boolean
}

const CodeRow = ({ row: { code, used, date }, inStock, onCopy, onUse, canUse }: CodeRowProps) => (
  <View style={styles.row}>
    <Text selectable={!inStock} style={[styles.code, used && styles.used]}>
      {inStock ? maskStockCode(code) : code}
    </Text>
    <View style={styles.line}>
      <Text style={styles.note}>{`${inStock ? '发放' : used ? '已使用' : '待使用'} ${displayDate(date)}`}</Text>
      {used ? null : (
        <View style={styles.actions}>
          {inStock ? null : <TextButton label="复制" onPress={onCopy} />}
          {onUse ? <TextButton label="本人激活" disabled={!canUse} onPress={onUse} /> : null}
        </View>
      )}
    </View>
  </View>
)

export interface CodesBodyProps extends CodeListProps {
  onUse: (code: string) => void
  onTransfer: () => void
}

export const CodesBody = ({ data, known, selection, onSelect, canAct, onUse, onTransfer }: CodesBodyProps) => {
  const { showToast } = useAppFeedback()
  const inStock = selection.tab === 'stock'
  const codes = inStock ? data?.stock?.codes : data?.personal
  const transferDisabled = known?.owner?.transferDisabled === true

  const copy = async (code: string) => {
    const copied = await setStringAsync(code).catch(() => false)
    showToast(copied ? '已复制激活码' : '暂时无法复制，请长按激活码复制。')
  }

  return (
    <>
      {known?.stock ? <Counts {...known.stock} /> : null}
      <View style={styles.tabs}>
        <View style={styles.bar}>
          <TabBar tabs={tabs} selected={selection.tab} onSelect={tab => onSelect({ tab })} />
        </View>
        {inStock ? (
          <TextButton
            label="转出"
            icon="send"
            disabled={!canAct || transferDisabled || !known?.stock?.stockCount}
            onPress={onTransfer}
          />
        ) : null}
      </View>
      {inStock && transferDisabled ? <Text style={styles.hint}>当前账户暂不支持转出激活码。</Text> : null}
      {!inStock && codes?.length ? <Text style={styles.hint}>自用码仅限本人激活。</Text> : null}
      {codes?.map(row => (
        <CodeRow
          key={row.id}
          row={row}
          inStock={inStock}
          canUse={canAct}
          onCopy={() => void copy(row.code)}
          onUse={data?.activated === false ? () => onUse(row.code) : undefined}
        />
      ))}
      {codes?.length === 0 ? (
        <EmptyState title={selection.offset > 0 ? PAST_THE_END : inStock ? '暂无库存码' : '暂无自用码'} />
      ) : null}
    </>
  )
}

const styles = StyleSheet.create({
  counts: {
    flexDirection: 'row',
    marginBottom: 8,
    paddingVertical: 12,
    borderRadius: 14,
    backgroundColor: glaze.lilacPale,
  },
  figure: { flex: 1, minWidth: 0, alignItems: 'center', gap: 2 },
  count: { ...homeNumberStyle, fontSize: 22, lineHeight: 30, color: glaze.plum },
  note: { ...homeTextStyle, flexShrink: 1, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
  centred: { textAlign: 'center' },
  hint: { ...homeTextStyle, fontSize: 13, lineHeight: 19, color: glaze.plumMuted, paddingVertical: 4 },
  tabs: { flexDirection: 'row', alignItems: 'center' },
  bar: { flex: 1, minWidth: 0 },
  row: { paddingTop: 12, ...rowLineStyle },
  code: {
    ...homeLabelStyle,
    fontFamily: Platform.select({ web: 'ui-monospace, monospace', default: 'monospace' }),
    fontSize: 14,
    lineHeight: 20,
    color: palette.ink,
  },
  used: { color: glaze.plumMuted },
  line: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  actions: { flexShrink: 0, flexDirection: 'row', marginRight: -12 },
})
