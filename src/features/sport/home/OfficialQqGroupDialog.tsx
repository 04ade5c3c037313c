/*
 * Shows the number of the official QQ group in a dialog and copies it on request. The group is
 * trimmed and tested first; whatever fails the test, a missing value included, leads to a notice
 * that no group has been announced.
 */
import { setStringAsync } from 'expo-clipboard'
import { StyleSheet, Text } from 'react-native'

import { RulesDialog } from '#/ui/dialog/RulesDialog'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'
import { Glyph } from '#/ui/icons/Glyph'
import { SecondaryButton } from '#/ui/press/Buttons'
import { FitText } from '#/ui/text/FitText'
import { glaze, homeNumberStyle, homeTextStyle } from '#/ui/theme'

/**
 * 5 to 12 digits without a leading zero: 12345 passes, 01234 and 1234 do not.
 */
const GROUP_NUMBER = /^[1-9]\d{4,11}$/
/**
 * Numbers above this length get the smaller type: 9 digits keep size 34, 10 digits take 27.
 */
const WIDE_DIGITS = 9

export interface OfficialQqGroupDialogProps {
  visible: boolean
  group?: string | null
  onClose: () => void
}

export const OfficialQqGroupDialog = ({ visible, group, onClose }: OfficialQqGroupDialogProps) => {
  const { showToast } = useAppFeedback()
  const number = typeof group === 'string' ? group.trim() : ''

  const copyGroup = async () => {
    // A clipboard that throws counts as one that answers false, so both end in the toast that
    // suggests copying by hand.
    const copied = await setStringAsync(number).catch(() => false)
    showToast(copied ? '已复制群号，请在 QQ 中搜索加入' : '复制失败，请长按群号复制')
  }

  // The number stays selectable, which the failure toast relies on when it tells the user to press
  // and copy it.
  return (
    <RulesDialog visible={visible} title="官方QQ群" onClose={onClose}>
      {GROUP_NUMBER.test(number) ? (
        <>
          <Text style={styles.icon} aria-hidden>
            <Glyph name="chatbubbles-outline" size={40} color={glaze.lilac} />
          </Text>
          <FitText selectable style={[styles.number, number.length > WIDE_DIGITS && styles.longNumber]}>
            {number}
          </FitText>
          <SecondaryButton
            label="复制群号"
            spoken="复制官方QQ群号"
            icon="copy-outline"
            onPress={() => void copyGroup()}
          />
          <Text style={styles.note}>复制群号后，在 QQ 中搜索加入。</Text>
        </>
      ) : (
        <Text style={styles.note}>官方群暂未公布</Text>
      )}
    </RulesDialog>
  )
}

const styles = StyleSheet.create({
  icon: { textAlign: 'center' },
  number: {
    ...homeNumberStyle,
    marginVertical: 12,
    fontSize: 34,
    lineHeight: 44,
    textAlign: 'center',
    color: glaze.plum,
  },
  longNumber: { fontSize: 27 },
  note: { ...homeTextStyle, marginTop: 12, fontSize: 14, lineHeight: 22, textAlign: 'center', color: glaze.plumMuted },
})
