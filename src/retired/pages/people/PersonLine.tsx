import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'

import { Avatar } from '#/ui/picture/Avatar'
import { Line, Words } from '../frame/Card'

interface PersonLineProps {
  name: string
  avatarUrl: string
  notes: readonly string[]
  /** At the right end. */
  children?: ReactNode
}

export const PersonLine = ({ name, avatarUrl, notes, children }: PersonLineProps) => (
  <Line>
    <Avatar uri={avatarUrl} size={50} label={`${name}的头像`} />
    <View style={styles.words}>
      <Words as="title" numberOfLines={1}>
        {name}
      </Words>
      {notes.map(note => (
        <Words key={note} selectable>
          {note}
        </Words>
      ))}
    </View>
    {children}
  </Line>
)

const styles = StyleSheet.create({ words: { flex: 1, minWidth: 0 } })
