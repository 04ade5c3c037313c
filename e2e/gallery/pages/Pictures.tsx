/*
 * Shows the images under the assets folder, grouped by the folder they lie in. The bundler lists
 * the files, a folder parameter in the address narrows the list, and each remaining folder becomes
 * a titled section of pictures with their file names.
 */
import { Asset } from 'expo-asset'
import { StyleSheet, Text, View } from 'react-native'

import { Picture } from '#/ui/picture/Picture'
import { homeTextStyle } from '#/ui/theme'
import { Section, Sheet } from './Section'

// Metro's own: every file below the folder that matches.
declare const require: NodeJS.Require & {
  context: (folder: string, deep: boolean, filter: RegExp) => ((file: string) => number) & { keys: () => string[] }
}
/**
 * The pattern and the folder must stay literals, since Metro resolves them while bundling.
 */
const files = require.context('../../../assets', true, /\.(webp|png)$/)
/**
 * './ui/icons/gem.webp' gives 'ui/icons': the leading dot and the file name are cut off.
 */
const folderOf = (file: string) => file.split('/').slice(1, -1).join('/')

/** Pictures hold three pixels for each dp; wider ones than the page shrink to it. */
export const Pictures = () => {
  const filter = new URLSearchParams(window.location.search).get('folder') ?? ''
  // A prefix match, so 'ui' brings 'ui/icons' too, and also a neighbour such as 'ui-old'.
  const shown = files.keys().filter(file => folderOf(file).startsWith(filter))
  return (
    <Sheet>
      {[...new Set(shown.map(folderOf))].map(folder => (
        <Section key={folder} title={folder}>
          <View style={styles.row}>
            {shown
              .filter(file => folderOf(file) === folder)
              .map(file => {
                // A file of 300 by 150 pixels is drawn 100 dp wide with a ratio of 2, so 50 dp
                // high.
                const { width, height } = Asset.fromModule(files(file))
                return (
                  <View key={file} style={styles.cell}>
                    <Picture
                      source={files(file)}
                      style={[styles.picture, { width: (width ?? 0) / 3, aspectRatio: (width ?? 1) / (height ?? 1) }]}
                      contentFit="contain"
                    />
                    <Text style={styles.name}>{file.split('/').at(-1)}</Text>
                  </View>
                )
              })}
          </View>
        </Section>
      ))}
    </Sheet>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  cell: { maxWidth: '100%' },
  picture: { maxWidth: '100%' },
  name: { ...homeTextStyle, fontSize: 9, color: '#6C5C8C' },
})
