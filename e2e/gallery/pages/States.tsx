/*
 * Two gallery pages, one with the empty, loading and error states and one with the icons. The
 * states get fixed texts and a press handler without effect; the icons come from the icon tables
 * themselves, so a new entry shows up without a change here.
 */
import { StyleSheet, View } from 'react-native'
import { Glyph } from '#/ui/icons/Glyph'
import { communityIcons, ionicons } from '#/ui/icons/outlines'
import type { GlyphName } from '#/ui/icons/Glyph'
import { AppIcon, icons } from '#/ui/icons/AppIcon'
import { EmptyState, ErrorState, LoadingState } from '#/ui/state/PageStates'
import { Section, Sheet } from './Section'

/**
 * The buttons appear only to be looked at, so pressing them does nothing.
 */
const press = () => undefined

export const States = () => (
  <Sheet>
    <Section title="EmptyState">
      <EmptyState title="暂无订单" note="去商城逛逛，喜欢的商品会在这里" action={{ label: '去商城', onPress: press }} />
    </Section>
    <Section title="LoadingState">
      <LoadingState label="正在加载订单" />
    </Section>
    <Section title="ErrorState">
      <ErrorState message="连接暂不可用，恢复后自动刷新" onRetry={press} />
    </Section>
  </Sheet>
)

/**
 * Both outline sets are merged into one object before their names are listed, so a name found in
 * both is drawn once and React keys stay unique.
 */
export const Icons = () => (
  <Sheet>
    <Section title="AppIcon">
      <View style={styles.icons}>
        {Object.entries(icons).map(([key, icon]) => (
          <AppIcon key={key} name={icon} />
        ))}
      </View>
    </Section>
    <Section title="Glyph">
      <View style={styles.icons}>
        {Object.keys({ ...ionicons, ...communityIcons }).map(name => (
          <Glyph key={name} name={name as GlyphName} />
        ))}
      </View>
    </Section>
  </Sheet>
)

const styles = StyleSheet.create({ icons: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 } })
