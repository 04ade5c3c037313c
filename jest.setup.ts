// Expo asks no server of its own while tests run.
process.env.EXPO_OFFLINE = '1'

// Real frames over a real network may take their time on a busy machine.
jest.setTimeout(30_000)

// The phone's storage module exists on phones only; its own stand-in keeps values in memory.
jest.mock('@react-native-async-storage/async-storage', () =>
  jest.requireActual('@react-native-async-storage/async-storage/jest/async-storage-mock'),
)

// Web views exist on phones only; what their pages say is tested without them.
jest.mock('react-native-webview', () => ({ WebView: 'WebView' }))

// Screens under test stand in no native window, so their insets come from the module's own stand-in.
jest.mock(
  'react-native-safe-area-context',
  () => jest.requireActual('react-native-safe-area-context/jest/mock').default,
)

// Sounds are played by phones and browsers only; here every player is silent.
jest.mock('expo-audio', () => ({
  setAudioModeAsync: async () => undefined,
  createAudioPlayer: () => ({
    loop: false,
    volume: 1,
    playing: false,
    play: () => undefined,
    pause: () => undefined,
    seekTo: async () => undefined,
    remove: () => undefined,
    release: () => undefined,
  }),
}))
