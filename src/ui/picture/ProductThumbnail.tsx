import { RemotePicture, type RemotePictureProps } from './RemotePicture'

export type ProductThumbnailProps = Pick<RemotePictureProps, 'source' | 'label' | 'style' | 'contentFit'>

export const ProductThumbnail = ({ source, label, style, contentFit }: ProductThumbnailProps) => (
  <RemotePicture source={source} label={label} style={style} contentFit={contentFit} />
)
