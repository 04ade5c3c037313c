export interface PickedPicture {
  /** Where the picture can be read. */
  uri?: string
  mimeType?: string
  /** In bytes. */
  fileSize?: number
  width?: number
  height?: number
  fileName?: string | null
}

/** "refused" may be asked again, "blocked" only in the system's settings. */
export type PhotoAccess = 'granted' | 'refused' | 'blocked'

/** Lets the user choose one picture and crop it to a square. */
export interface PhotoPicker {
  requestAccess(): Promise<PhotoAccess>
  openSettings(): void
  /** Nothing when the user thinks better of it. */
  pickSquare(): Promise<PickedPicture | null>
  /** What was chosen while the system had ended the app; handed over once. */
  takePending(): Promise<PickedPicture | null>
}
