/*
 * Checks which picture BoxImage picks and when it shines, by calling the load and error handlers
 * of the rendered Picture by hand.
 */
import { act, render, screen } from '@testing-library/react-native'
import { Image } from 'react-native-svg'

import { Picture } from '#/ui/picture/Picture'

import { blindBoxArtwork } from './blindBoxArtwork'
import { BoxImage } from './BoxImage'

const [first, second] = ['https://pictures.example/1.webp', 'https://pictures.example/2.webp']
/**
 * Looked up afresh at each call, since a handler kept from an earlier render would still hold the
 * old list of failures.
 */
const picture = () => screen.UNSAFE_getByType(Picture).props
const shone = () => screen.UNSAFE_queryByType(Image)?.props.href

test('each picture that fails gives way to the next, and the last to the app’s own', () => {
  render(<BoxImage uri={first} fallbackUri={second} zoneId="2" quality={5} />)
  expect(picture().source).toEqual({ uri: first })
  act(() => picture().onError())
  expect(picture().source).toEqual({ uri: second })
  act(() => picture().onError())
  expect(picture().source).toBe(blindBoxArtwork('2', 5))
})

test('the light sweeps over a picture that has loaded, and over no other', async () => {
  render(<BoxImage shine uri={first} />)
  expect(shone()).toBeUndefined()
  await act(async () => picture().onLoad())
  expect(shone()).toEqual({ uri: first })
  // The address recorded as loaded is still the first one, so the light stays away until the
  // second has loaded too.
  await act(async () => screen.rerender(<BoxImage shine uri={second} />))
  expect(shone()).toBeUndefined()
})
