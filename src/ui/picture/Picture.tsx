import { Image, type ImageProps } from 'expo-image'

export type { ImageContentFit, ImageProps, ImageSource } from 'expo-image'

/** A packaged or loaded picture. It stays decoded, so that it stands at once where it was shown before. */
export const Picture = (props: ImageProps) => <Image cachePolicy="memory-disk" {...props} />
