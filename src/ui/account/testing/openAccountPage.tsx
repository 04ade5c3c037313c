/*
 * Renders an account page for tests inside the feedback and lifestyle providers, with a scripted
 * session as the wrapper. One `FakeLifestyle` holds the answers, serves the provider and lends its
 * `refresh` to the session, so page and session work against the same fake. The caller gets that
 * fake back, with the navigation mock and a filter over the commands sent.
 */
import { render } from '@testing-library/react-native'
import type { ComponentType } from 'react'

import { ScriptedSession } from '#/core/session/testing/ScriptedSession'
import type { AppSession } from '#/core/session/AppSession'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { pass } from '#/core/session/testing/screenSteps'

import { AppFeedbackProvider } from '../../feedback/AppFeedbackProvider'
import type { AppPath } from '../../appPaths'

interface PageCallbacks {
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

/** Opens an account page for a signed-in user, with scripted replies by command code. */
export const openAccountPage = async <Props extends object>(
  Page: ComponentType<Props & PageCallbacks>,
  props: Props,
  answers: Record<string, unknown> = {},
  operations: Partial<AppSession> = {},
) => {
  const lifestyle = new FakeLifestyle(answers)
  // `operations` is spread last, so a test can replace the user or `refreshLifestyle` as well as
  // add to them.
  const session = new ScriptedSession({
    user: { id: 3, userNo: '1000003', nickname: '小鹿', phone: '13800000003' },
    refreshLifestyle: lifestyle.refresh,
    ...operations,
  })
  const onNavigate = jest.fn()
  render(
    <AppFeedbackProvider>
      <FakeLifestyleProvider lifestyle={lifestyle}>
        <Page {...props} onNavigate={onNavigate} onBack={jest.fn()} />
      </FakeLifestyleProvider>
    </AppFeedbackProvider>,
    { wrapper: session.wrapper },
  )
  await pass()
  // Filters when called, so a test can ask again after each step and see commands sent since.
  const sent = (code: string) => lifestyle.sent.filter(each => each.code === code)
  return { lifestyle, onNavigate, sent }
}
