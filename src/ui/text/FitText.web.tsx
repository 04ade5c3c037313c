import { useLayoutEffect, useRef } from 'react'
import { StyleSheet, Text, type TextProps } from 'react-native'

/** The browser ignores `adjustsFontSizeToFit`, so the line is measured and its size set before it is painted. */
export const FitText = ({ minimumFontScale = 0.4, adjustsFontSizeToFit: _native, style, ...rest }: TextProps) => {
  const text = useRef<Text>(null)
  const size = StyleSheet.flatten(style)?.fontSize ?? 14

  useLayoutEffect(() => {
    const line = text.current as unknown as HTMLElement | null
    if (!line) return
    // Pictures in the line may be taller than its letters.
    line.style.overflow = 'clip visible'
    const fit = () => {
      let scale = 1
      // Pictures in the line keep their size, so one step may not be enough.
      for (let step = 0; step < 5; step++) {
        line.style.fontSize = `${size * scale}px`
        if (line.scrollWidth <= line.clientWidth || scale === minimumFontScale) break
        scale = Math.max(minimumFontScale, (scale * (line.clientWidth - 1)) / line.scrollWidth)
      }
      // Widths are whole numbers: a fitting line must not lose its last digit to an ellipsis.
      line.style.textOverflow = line.scrollWidth > line.clientWidth ? 'ellipsis' : 'clip'
    }
    fit()
    const observer = new ResizeObserver(fit)
    observer.observe(line.parentElement ?? line)
    return () => observer.disconnect()
  })

  return <Text {...rest} ref={text} numberOfLines={1} style={[styles.text, style]} />
}

const styles = StyleSheet.create({ text: { flexShrink: 1, minWidth: 0 } })
