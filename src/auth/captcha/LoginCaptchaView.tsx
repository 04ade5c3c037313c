import { useRef, useState } from 'react'
import { StyleSheet } from 'react-native'
import { WebView } from 'react-native-webview'

import { captchaLocalHttpAllowed } from '#/platform/buildSettings'

import { createCaptchaBridgeScript } from './bridgeScript'
import { CaptchaPage } from './CaptchaPage'
import type { TaggedCaptchaMessage } from './messages'
import { captchaNavigationAllowed } from './pageAddress'

/** One attempt at one page; a new attempt is a new view. */
export interface LoginCaptchaViewProps {
  url: string
  requestId: string
  onMessage: (message: TaggedCaptchaMessage) => void
  onLoadError: () => void
}

const refuseWindow = () => undefined

/** The page may talk to its component's servers and hand over one result, and nothing else. */
export const LoginCaptchaView = ({ url, requestId, onMessage, onLoadError }: LoginCaptchaViewProps) => {
  const [page] = useState(() => new CaptchaPage(url, requestId, onMessage, onLoadError))
  const [bridge] = useState(() => createCaptchaBridgeScript(url, requestId, captchaLocalHttpAllowed()))

  const view = useRef<WebView>(null)

  return (
    <WebView
      ref={view}
      source={{ uri: url }}
      style={styles.page}
      originWhitelist={['*']}
      javaScriptEnabled
      domStorageEnabled
      webviewDebuggingEnabled={false}
      mixedContentMode="never"
      allowFileAccess={false}
      allowFileAccessFromFileURLs={false}
      allowUniversalAccessFromFileURLs={false}
      sharedCookiesEnabled={false}
      setSupportMultipleWindows
      onOpenWindow={refuseWindow}
      injectedJavaScriptBeforeContentLoaded={bridge}
      injectedJavaScriptBeforeContentLoadedForMainFrameOnly
      injectedJavaScript={bridge}
      // The first injection may still hit the page before, and a result can come before the last.
      onLoadProgress={() => view.current?.injectJavaScript(bridge)}
      injectedJavaScriptForMainFrameOnly
      onShouldStartLoadWithRequest={target => captchaNavigationAllowed(target.url, url, target.isTopFrame)}
      onMessage={({ nativeEvent }) => page.received(nativeEvent.data, nativeEvent.url)}
      onLoad={({ nativeEvent }) => page.loaded(nativeEvent.url)}
      onError={page.failed}
      onHttpError={page.failed}
      onContentProcessDidTerminate={page.failed}
      onRenderProcessGone={page.failed}
    />
  )
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: 'transparent' } })
