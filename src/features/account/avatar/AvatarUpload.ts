import { Store } from '#/core/async/Store'
import { displayMessage } from '#/core/backend/errors'
import type { UploadFile } from '#/platform/fetch'
import type { PhotoAccess, PhotoPicker, PickedPicture } from '#/platform/photos/PhotoPicker'
import { avatarFile } from './avatarFile'

export interface AvatarServices {
  picker: PhotoPicker
  uploadAvatar(file: UploadFile): Promise<unknown>
  showToast(message: string): void
}

interface AvatarState {
  phase: 'idle' | 'picking' | 'uploading'
  /** Why the photos stay closed, until the user has read it. */
  refusal: Exclude<PhotoAccess, 'granted'> | null
}

/** Only pictures that were cropped for it: another page's pick may have been left over too. */
const isSquare = ({ width = 0, height = 0 }: PickedPicture) => Math.abs(width - height) <= 2

/** One picture at a time, from the user's photos to the service. */
export class AvatarUpload extends Store<AvatarState> {
  constructor(private readonly services: AvatarServices) {
    super({ phase: 'idle', refusal: null })
  }

  private async run(phase: AvatarState['phase'], step: () => Promise<void>, isOpen = () => true) {
    if (this.state.phase !== 'idle') return
    this.set({ phase })
    try {
      await step()
    } catch (failure) {
      if (isOpen()) this.services.showToast(displayMessage(failure))
    }
    this.set({ phase: 'idle' })
  }

  private async upload(picture: PickedPicture) {
    this.set({ phase: 'uploading' })
    await this.services.uploadAvatar(avatarFile(picture))
    this.services.showToast('头像已更新')
  }

  choose = () =>
    this.run('picking', async () => {
      const { picker, showToast } = this.services
      const access = await picker.requestAccess()
      if (access !== 'granted') return this.set({ refusal: access })
      const picture = await picker.pickSquare()
      if (!picture) return
      if (picture.uri) await this.upload(picture)
      else showToast('未能读取所选图片，请重新选择')
    })

  /** Goes on with a pick that outlived the app's process. Returns the function that the closing page calls. */
  open = () => {
    let isOpen = true
    void this.services.picker.takePending().then(
      picture => {
        if (isOpen && picture?.uri && isSquare(picture)) {
          void this.run(
            'uploading',
            () => this.upload(picture),
            () => isOpen,
          )
        }
      },
      // Nothing was waiting, or nobody can tell.
      () => undefined,
    )
    return () => void (isOpen = false)
  }

  closeRefusal = () => this.set({ refusal: null })

  openSettings = () => {
    this.closeRefusal()
    this.services.picker.openSettings()
  }
}
