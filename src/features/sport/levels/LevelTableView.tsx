/*
 * Renders a level table that has already been read: a heading with the user's level, column
 * titles, and one row for each level with its cost and daily reward. Before drawing, it finds out
 * whether all rows share one step target, which decides if the target stands in the summary or
 * under each level. The user's own level is highlighted, and levelMark supplies the tag beside a
 * level.
 */
import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import {
  glaze,
  homeLabelStyle,
  homeNumberStyle,
  homeTextStyle,
  homeTitleStyle,
  palette,
  rowLineStyle,
} from '#/ui/theme'

import { levelMark, type LevelTable } from './levelTable'

/**
 * Level 0 stands for a partner not yet activated and gets words instead of a number. At the cap a
 * suffix is added, so level 50 of 50 reads '当前 Lv.50 · 已满级'.
 */
const headingOf = ({ currentLevel, maxLevel }: LevelTable) => {
  if (currentLevel === 0) return '尚未激活'
  return `当前 Lv.${currentLevel}${currentLevel >= maxLevel ? ' · 已满级' : ''}`
}

/** The terms of every level; a step target that all share is told once, above them. */
export const LevelTableView = ({ table }: { table: LevelTable }) => {
  const { rows, currentLevel } = table
  const [first] = rows
  // Compares the targets as text. Targets of '3000' and '3000' are told once, while '3000' and
  // '3800' put a target on each row. The rows must not be empty: every() holds for an empty list,
  // and the summary would then have no first row to take its number from.
  const isSameTarget = rows.every(({ requiredSteps }) => requiredSteps === first?.requiredSteps)
  return (
    <View>
      <View style={styles.summary}>
        <Text style={styles.heading}>{headingOf(table)}</Text>
        {isSameTarget ? <Text style={styles.note}>{`每日目标 ${first?.requiredSteps} 步`}</Text> : null}
      </View>
      <View style={[styles.row, styles.columns]}>
        <Text style={[styles.note, styles.levelColumn]}>等级</Text>
        <Text style={[styles.note, styles.column]}>升级股权</Text>
        <Text style={[styles.note, styles.column]}>每日股权</Text>
      </View>
      {rows.map(({ level, requiredSteps, upgradeCost, dailyReward }) => {
        // For a user on level 7, row 7 is marked as current and row 8 as next. On level 0 no row
        // is highlighted, since the rows begin at 1, and level 1 tells that it comes with
        // activation.
        const mark = levelMark(level, currentLevel)
        // Level 1 is gained by activation, so its cost column shows words whatever upgradeCost
        // holds.
        return (
          <View key={level} style={[styles.row, level === currentLevel && styles.current]}>
            <View style={styles.levelColumn}>
              <View style={styles.level}>
                <Text style={styles.levelText}>{`Lv.${level}`}</Text>
                {mark ? <Text style={[styles.mark, level === currentLevel && styles.currentMark]}>{mark}</Text> : null}
              </View>
              {isSameTarget ? null : <Text style={styles.steps}>{`${requiredSteps} 步`}</Text>}
            </View>
            {level === 1 ? (
              <Text style={[styles.note, styles.column]}>激活获得</Text>
            ) : (
              <AssetAmount selectable asset="equity" value={upgradeCost} size={17} style={styles.column} />
            )}
            <AssetAmount
              selectable
              asset="equity"
              value={dailyReward}
              size={17}
              style={styles.column}
              textStyle={styles.reward}
            />
          </View>
        )
      })}
    </View>
  )
}

/**
 * The negative margin and equal padding of a row cancel out for its text but let the highlight
 * reach 8 further on each side. Titles and rows share the same flex values, 1.3 to 1 to 1, which
 * keeps the columns aligned; change them in one place only. The title row lists columns after row
 * so that its lower minHeight wins.
 */
const styles = StyleSheet.create({
  summary: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', justifyContent: 'space-between', gap: 4 },
  heading: { ...homeTitleStyle, fontSize: 18, lineHeight: 26, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: glaze.plumMuted },
  columns: { minHeight: 36 },
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginHorizontal: -8,
    paddingHorizontal: 8,
    paddingVertical: 6,
    ...rowLineStyle,
  },
  current: { backgroundColor: glaze.lilacPale, borderRadius: 10 },
  levelColumn: { flex: 1.3, minWidth: 0 },
  column: { flex: 1, minWidth: 0 },
  level: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  levelText: { ...homeNumberStyle, fontSize: 15, lineHeight: 21, color: palette.ink },
  mark: {
    ...homeLabelStyle,
    fontSize: 11,
    lineHeight: 16,
    paddingHorizontal: 6,
    borderRadius: 8,
    overflow: 'hidden',
    color: glaze.action,
    backgroundColor: glaze.lilacLine,
  },
  currentMark: { color: palette.white, backgroundColor: palette.violet },
  steps: { ...homeTextStyle, fontSize: 12, lineHeight: 17, color: glaze.plumMuted },
  reward: { color: palette.violet },
})
