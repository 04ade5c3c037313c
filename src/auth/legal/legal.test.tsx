/*
 * Checks where the back button of a legal screen leads for each useful mix of history and session,
 * and that the privacy policy reads well with and without a named provider. The router is replaced
 * by mocks, so the test sees calls and no navigation.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import { router } from 'expo-router'

import { ScriptedSession } from '#/core/session/testing/ScriptedSession'
import { LegalDocumentScreen } from './LegalDocumentScreen'
import { privacyPolicyFor } from './privacyPolicy'

// Jest lifts this call above the imports, so the screen gets the mocked router too.
jest.mock('expo-router', () => ({ router: { canGoBack: jest.fn(), back: jest.fn(), replace: jest.fn() } }))

const document = { title: '用户协议', intro: ['引言'], sections: [{ title: '范围', items: ['第一'] }] }

test.each([
  [true, true, 'back'],
  [false, true, '/'],
  [false, false, '/login'],
])('with history %s and session %s the back button goes to %s', (hasHistory, hasSession, target) => {
  // Calls recorded for an earlier row would otherwise count for this one.
  jest.clearAllMocks()
  jest.mocked(router.canGoBack).mockReturnValue(hasHistory)
  render(<LegalDocumentScreen {...document} />, new ScriptedSession({ hasSession }))
  fireEvent.press(screen.getByLabelText('返回'))
  if (target === 'back') expect(router.back).toHaveBeenCalled()
  else expect(router.replace).toHaveBeenCalledWith(target)
})

test('the privacy policy names the attribution firm only when the build knows it', () => {
  // JSON escapes line breaks, so one pattern can span the whole policy.
  const text = (provider: object) => JSON.stringify(privacyPolicyFor(provider))
  expect(text({ name: '某公司', policyUrl: 'https://firm.test/rules' })).toMatch(/某公司.*https:\/\/firm\.test\/rules/)
  expect(text({})).not.toMatch(/undefined|由运营|处理规则见/)
})
