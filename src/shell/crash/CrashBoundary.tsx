import { Component, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'

import { apiLog } from '#/core/backend/startupLog'
import { TextButton } from '#/ui/press/Buttons'
import { ErrorState } from '#/ui/state/PageStates'

import { returnHome } from '../navigation/paths'

interface Props {
  /** What can't be shown: "页面" or "应用". */
  subject: string
  children: ReactNode
}

/** Keeps an error while drawing from closing the app. What was sent or written down before stays as it is. */
export class CrashBoundary extends Component<Props, { crashed: boolean }> {
  override state = { crashed: false }

  static getDerivedStateFromError = () => ({ crashed: true })

  override componentDidCatch(error: unknown) {
    apiLog('drawing-failed', { subject: this.props.subject, error: error instanceof Error ? error.message : 'unknown' })
  }

  private readonly reload = () => this.setState({ crashed: false })

  private readonly goHome = () => {
    this.reload()
    returnHome('sport')
  }

  override render() {
    if (!this.state.crashed) return this.props.children
    return (
      <View style={styles.page}>
        <ErrorState
          title={`${this.props.subject}显示出错`}
          message="您的资产和已提交的操作不受影响。"
          retryLabel="重新加载"
          onRetry={this.reload}
        />
        <TextButton label="回到首页" onPress={this.goHome} />
      </View>
    )
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: '#F7F4FF' },
})
