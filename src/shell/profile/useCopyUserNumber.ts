/*
 * Copies a user number and reports by toast; a rejected copy counts as false, never throwing.
 */
import { setStringAsync } from 'expo-clipboard'
import { useAppFeedback } from '#/ui/feedback/AppFeedbackProvider'

export const useCopyUserNumber = () => {
  const { showToast } = useAppFeedback()
  return async (number: string) => {
    const copied = await setStringAsync(number).catch(() => false)
    showToast(copied ? '已复制用户编号' : '复制失败，请长按用户编号复制')
  }
}
