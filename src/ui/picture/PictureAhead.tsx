import { StyleSheet } from 'react-native'

import { type ImageProps, Picture } from './Picture'

/**
 * Decodes a large packaged picture before it comes up, so that it stands at once then. It is kept under its `contentFit`,
 * which must be the same there.
 */
export const PictureAhead = (picture: Pick<ImageProps, 'source' | 'contentFit'>) => (
  <Picture {...picture} aria-hidden accessible={false} style={styles.unseen} />
)

const styles = StyleSheet.create({ unseen: { position: 'absolute', width: 1, height: 1, opacity: 0 } })
