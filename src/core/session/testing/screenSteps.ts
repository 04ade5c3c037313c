import { act, fireEvent, screen } from '@testing-library/react-native'

/** Lets time go by, and with it every answer that was due. */
export const pass = (ms = 0) => act(() => jest.advanceTimersByTimeAsync(ms))

export const button = (name: string | RegExp) => screen.getByRole('button', { name })

export const press = async (name: string | RegExp) => {
  fireEvent.press(button(name))
  await pass()
}
