/*
 * Draws different kinds of failure and checks that each is announced assertively without the user
 * moving to it. The table pairs the words of a test's title with a function that draws the
 * element, so another kind of failure needs only another entry.
 */
import { render, screen } from '@testing-library/react-native'

import { LoadMore } from '../list/Paging'
import { ErrorState } from '../state/PageStates'
import { LivePageGate } from '../state/LivePageGate'
import { Alert } from './Alert'
import { PendingNotice } from './PendingNotice'

const failures = {
  'a refusal': () => <Alert>密码错误</Alert>,
  'an open outcome': () => <PendingNotice title="上次操作待确认" />,
  'a failed page': () => <ErrorState message="网络不可用" onRetry={jest.fn()} />,
  'a failed further page': () => <LoadMore hasMore error="网络不可用" onPress={jest.fn()} />,
  'a failed game': () => <LivePageGate ready={false} loading={false} darkBackground="#000000" error="网络不可用" />,
}

// The role alone makes a browser speak, but not a phone.
test.each(Object.entries(failures))('%s is read out by itself', (_name, draw) => {
  render(draw())
  // getByRole throws on no match and on several, so each display must hold exactly one alert.
  expect(screen.getByRole('alert').props).toMatchObject({ accessibilityLiveRegion: 'assertive' })
})
