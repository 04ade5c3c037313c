import type { View } from 'react-native'

export interface KeptPicture {
  /** Without the ending. */
  name: string
  /** In pixels, whatever the view's size on the screen. */
  width: number
  height: number
}

/** Where the user keeps pictures. The app only adds to it and never looks inside. */
export interface PhotoAlbum {
  /** What the user calls it. */
  readonly title: string
  isAvailable(): Promise<boolean>
  /** Asks the user when that is still open. */
  mayAdd(): Promise<boolean>
  /** Adds a picture of the view as it is drawn now. */
  addView(view: View, picture: KeptPicture): Promise<void>
}
