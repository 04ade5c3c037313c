/*
 * Shows one side's latest results as a banner placed absolutely on the canvas: a rail with win or
 * loss marks, headed by a portrait that stays on screen in both states. The open flag is local,
 * starts as true, and is flipped by the portrait or by the foot button, which exists only while
 * the banner is open. The column itself takes no touches; the two buttons come after it and lie
 * over its top and bottom.
 */
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { CanvasPress } from '#/games/kit/canvas/CanvasPress'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { Picture } from '#/ui/picture/Picture'

import type { TransportRecentResult } from '../model/results'
import { shipNames, type TransportShip } from '../model/sides'
import { combatImages, portraits } from '../pictures/combatImages'

const LEFT = { holy: 21, night: 943 }
const TOP = 569
const WIDTH = 119
const HEIGHT = 640
/**
 * The rail is drawn at its full 640 but cut off at 640 - 60 = 580. The foot button starts at 569 +
 * 580 = 1149 and fills the rest with its own picture, so both must use this value to stay joined.
 */
const FOOT = 60
const SHOWN = 10
const FIRST_MARK = 132
/**
 * The tenth mark starts at 132 + 44.5 * 9 = 532.5 and ends at 570.5, just above the cut at 580. An
 * eleventh would run into the foot.
 */
const MARK_STEP = 44.5

interface RecentResultsProps {
  side: TransportShip
  results: readonly TransportRecentResult[]
}

/** How a side has fared lately, newest first; its portrait opens and closes the banner. */
export const RecentResults = ({ side, results }: RecentResultsProps) => {
  const [isOpen, setOpen] = useState(true)
  const name = shipNames[side]
  const left = LEFT[side]
  const toggle = () => setOpen(!isOpen)
  return (
    <>
      {isOpen ? (
        <View style={[styles.column, { left }]}>
          <View style={styles.cut}>
            <Picture source={combatImages.recentRail} contentFit="fill" style={styles.rail} />
          </View>
          {results.slice(0, SHOWN).map(({ period, attackedShip }, at) => {
            // The attacked side is the loser, so the same record is a loss on one banner and a win
            // on the other. In the label, an empty or zero period gives way to the place in the
            // list, counted from 1.
            const hasLost = attackedShip === side
            return (
              <Picture
                key={at}
                source={hasLost ? combatImages.lose : combatImages.win}
                accessible
                accessibilityLabel={`第${period || at + 1}场，${name}${hasLost ? '败' : '胜'}`}
                style={[styles.mark, { top: FIRST_MARK + MARK_STEP * at }]}
              />
            )
          })}
          {results.length ? null : (
            <SceneText size={24} style={styles.empty}>
              暂无战绩
            </SceneText>
          )}
        </View>
      ) : null}
      <CanvasPress
        left={left}
        top={TOP}
        width={WIDTH}
        height={WIDTH}
        accessibilityLabel={`${isOpen ? '收起' : '展开'}${name}近十场战绩`}
        accessibilityState={{ expanded: isOpen }}
        onPress={toggle}
      >
        <Picture source={portraits[side]} contentFit="contain" style={styles.portrait} aria-hidden accessible={false} />
      </CanvasPress>
      {isOpen ? (
        <CanvasPress
          left={left}
          top={TOP + HEIGHT - FOOT}
          width={WIDTH}
          height={FOOT}
          accessibilityLabel={`收起${name}战绩`}
          onPress={toggle}
        >
          <Picture
            source={combatImages.recentToggle}
            contentFit="fill"
            style={StyleSheet.absoluteFill}
            aria-hidden
            accessible={false}
          />
        </CanvasPress>
      ) : null}
    </>
  )
}

const styles = StyleSheet.create({
  column: { position: 'absolute', top: TOP, width: WIDTH, height: HEIGHT, pointerEvents: 'none' },
  /** Its foot has a shape of its own. */
  cut: { height: HEIGHT - FOOT, overflow: 'hidden' },
  rail: { width: WIDTH, height: HEIGHT },
  mark: { position: 'absolute', left: (WIDTH - 39) / 2, width: 39, height: 38 },
  empty: { position: 'absolute', top: 150, width: WIDTH, textAlign: 'center', color: '#CFC4F5' },
  portrait: { width: WIDTH, height: WIDTH },
})
