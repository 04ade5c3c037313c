import type Svg from 'react-native-svg'

export interface KeptPicture {
  /** Without the ending. */
  name: string
  /** In pixels, whatever the drawing's size on the screen. */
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
  /** Draws it anew in the picture's size, and adds that. */
  addDrawing(drawing: Svg, picture: KeptPicture): Promise<void>
}
