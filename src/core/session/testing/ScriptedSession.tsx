/*
 * Gives a screen under test a session made of just the fields that the test names. The wrapper
 * provides it through the session context, inside a safe area of fixed size.
 */
import type { ReactNode } from 'react'
import { SafeAreaProvider } from 'react-native-safe-area-context'

import { Store } from '#/core/async/Store'
import type { AppSession } from '#/core/session/AppSession'
import { AppSessionContext, type AppSessionSource } from '#/core/session/useAppSession'

const phone = { frame: { x: 0, y: 0, width: 360, height: 800 }, insets: { top: 24, right: 0, bottom: 16, left: 0 } }

/** As much of a session as a test names, for screens that read it. */
export class ScriptedSession extends Store<AppSession> implements AppSessionSource {
  readonly features = {}

  constructor(session: Partial<AppSession>) {
    // The cast stops the type checker from reporting fields that a screen reads but the test left
    // out.
    super(session as AppSession)
  }

  change = (session: Partial<AppSession>) => this.set(session)

  wrapper = ({ children }: { children: ReactNode }) => (
    <SafeAreaProvider initialMetrics={phone}>
      <AppSessionContext value={this}>{children}</AppSessionContext>
    </SafeAreaProvider>
  )
}
