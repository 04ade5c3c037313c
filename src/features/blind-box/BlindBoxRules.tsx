import { StyleSheet, Text, View } from 'react-native'

import { RulesDialog } from '#/ui/dialog/RulesDialog'
import { homeTextStyle, palette } from '#/ui/theme'

const rules = [
  '每次使用糖果开 1 个盲盒，随机获得 1 件装备。价格、库存、奖品与产出以专区页面为准。',
  '装备从次日零点起自动产出，共 20 期。总产出包含开盒成本，不再额外返还本金；最后一期补足尾差。',
  '无需穿戴或领取，离线照常到账；如有延迟，将按原应发日期补齐。同类装备可重复获得，每件独立产出。',
  '库存售完后等待补充，不会每日重置。装备为虚拟权益，不发货；目前不支持转赠、卖出、合成、提前退出或退款。',
]

export const BlindBoxRules = (dialog: { visible: boolean; onClose: () => void }) => (
  <RulesDialog title="盲盒玩法" {...dialog}>
    <View style={styles.rules}>
      {rules.map(rule => (
        <Text key={rule} style={styles.rule}>
          {rule}
        </Text>
      ))}
    </View>
  </RulesDialog>
)

const styles = StyleSheet.create({
  rules: { gap: 12 },
  rule: { ...homeTextStyle, fontSize: 15, lineHeight: 24, color: palette.ink },
})
