/*
 * Draws a single heading and does nothing else.
 */
import { registerRootComponent } from 'expo'
import { Text } from 'react-native'

const Empty = () => <Text accessibilityRole="header">沐禾</Text>

registerRootComponent(Empty)
