import * as Haptics from 'expo-haptics'

// A phone without a motor, or with touch feedback switched off, stays still.
const quietly = (run: () => Promise<void>) => () => void run().catch(() => undefined)

export const haptics = {
  select: quietly(() => Haptics.selectionAsync()),
  press: quietly(() => Haptics.impactAsync(Haptics.ImpactFeedbackStyle.Light)),
  success: quietly(() => Haptics.notificationAsync(Haptics.NotificationFeedbackType.Success)),
  warning: quietly(() => Haptics.notificationAsync(Haptics.NotificationFeedbackType.Warning)),
}
