import { fireEvent, render, screen } from '@testing-library/react-native'

import { Avatar } from './Avatar'
import { ProductThumbnail } from './ProductThumbnail'
import { RemotePicture } from './RemotePicture'

const first = { uri: 'https://pictures.example/1.webp' }
const second = { uri: 'https://pictures.example/2.webp' }

test('a picture that fails gives way to the placeholder, and a new one is tried again', () => {
  render(<ProductThumbnail source={first} label="护腕" />)
  fireEvent(screen.getByLabelText('护腕'), 'error', { nativeEvent: { error: '404' } })
  expect(screen.getByLabelText('护腕暂无图片')).toBeOnTheScreen()
  screen.rerender(<ProductThumbnail source={second} label="护腕" />)
  expect(screen.getByLabelText('护腕')).toBeOnTheScreen()
})

test.each([null, { uri: null }, { uri: '  ' }])('without an address (%p) the placeholder stands at once', source => {
  render(<ProductThumbnail source={source} label="护腕" />)
  expect(screen.getByLabelText('护腕暂无图片')).toBeOnTheScreen()
})

test('a failed picture can be loaded again', () => {
  render(<RemotePicture source={first} label="海报" retryable />)
  fireEvent(screen.getByLabelText('海报'), 'error', { nativeEvent: { error: 'offline' } })
  fireEvent.press(screen.getByRole('button', { name: '重新加载海报' }))
  expect(screen.getByLabelText('海报')).toBeOnTheScreen()
})

test('a user whose picture is broken still has a face', () => {
  render(<Avatar uri={first.uri} label="小禾" />)
  fireEvent(screen.getByLabelText('小禾'), 'error', { nativeEvent: { error: '404' } })
  expect(screen.getByLabelText('小禾')).toBeOnTheScreen()
})
