import { Children, Fragment, isValidElement, type ReactNode } from 'react'
import { StyleSheet, Text, type TextProps, type TextStyle, View } from 'react-native'

import { formatCandyAmount } from '#/core/backend/walletAmounts'
import { Picture } from '../picture/Picture'
import { assetPictures } from '../pictures'
import { FitText } from '../text/FitText'
import { formatOwnText, splitNames } from '../text/ownText'
import { assetLabels, type DisplayAsset } from './displayAsset'

const assetOfWord = new Map<string | undefined, DisplayAsset>([
  ...(Object.keys(assetLabels) as DisplayAsset[]).map(asset => [assetLabels[asset], asset] as const),
  ['抵扣券', 'coupon'],
])

const AMOUNT = new RegExp(String.raw`([+\u2212-]?\d[\d,]*(?:\.\d+)?)\s*(${[...assetOfWord.keys()].join('|')})`)

const isWords = (child: ReactNode) => typeof child === 'string' || typeof child === 'number'

/** Neighbouring texts and numbers as one text, so that an amount split between them is recognised. */
const joinRuns = (children: ReactNode) =>
  Children.toArray(children).reduce<ReactNode[]>((runs, child) => {
    const last = runs.at(-1)
    if (isWords(child) && typeof last === 'string') runs[runs.length - 1] = last + String(child)
    else runs.push(isWords(child) ? String(child) : child)
    return runs
  }, [])

const plainText = (node: ReactNode): string => {
  if (isWords(node)) return String(node)
  if (Array.isArray(node)) return node.map(plainText).join('')
  return isValidElement<{ children?: ReactNode }>(node) ? plainText(node.props.children) : ''
}

const spokenText = (runs: ReactNode[]) =>
  runs.map(run => (typeof run === 'string' ? formatOwnText(run) : splitNames(plainText(run)).join(''))).join('')

// A browser breaks lines after every picture, whatever space follows; phones heed the no-break space.
const together = { whiteSpace: 'nowrap' } as TextStyle

interface Icons {
  iconSize?: number
  /** The text stands on gold, which would swallow golden pictures: they get a violet disc. */
  onGold?: boolean
}

const golden: readonly DisplayAsset[] = ['equity', 'gold']

/** An asset's picture among figures. Phones enlarge its place with the letters; without a height that lifts no line. */
const InlineIcon = ({ asset, iconSize, onGold }: { asset: DisplayAsset } & Icons) => {
  const hasDisc = onGold && golden.includes(asset)
  return (
    <View style={{ width: iconSize, height: 0 }} aria-hidden>
      <View style={[styles.icon, hasDisc && styles.disc]}>
        <Picture source={assetPictures[asset]} style={hasDisc ? styles.onDisc : styles.picture} contentFit="contain" />
      </View>
    </View>
  )
}

const withPictures = (words: string, icons: Icons) => {
  // In turn: the text before, the amount, its asset's word.
  const parts = words.split(AMOUNT)
  return parts.map((part, place) => {
    // The asset's word kept the amount apart from what follows; its picture stands before the figures.
    if (place % 3 === 0) return place > 0 ? part.replace(/^(?=\p{Script=Han})/u, ' ') : part
    const asset = assetOfWord.get(parts[place + 1])
    if (place % 3 === 2 || !asset) return null
    return (
      <Text key={place} style={together}>
        <InlineIcon asset={asset} {...icons} />
        {`\u00A0${asset === 'candy' ? formatCandyAmount(part) : part}`}
      </Text>
    )
  })
}

export interface AssetTextProps extends TextProps, Icons {}

/** A text of the app in which "100 糖果" stands as the candy's picture and the amount. Names go in through `asName`. */
export const AssetText = ({
  children,
  iconSize = 18,
  onGold,
  accessibilityLabel,
  adjustsFontSizeToFit,
  ...rest
}: AssetTextProps) => {
  const runs = joinRuns(children)
  const label = accessibilityLabel ? formatOwnText(accessibilityLabel) : spokenText(runs)
  const Line = adjustsFontSizeToFit ? FitText : Text
  return (
    <Line {...rest} accessibilityLabel={label || undefined}>
      {runs.map((run, place) =>
        typeof run === 'string' ? (
          <Fragment key={place}>
            {splitNames(run).map((part, at) => (
              <Fragment key={at}>{at % 2 ? part : withPictures(part, { iconSize, onGold })}</Fragment>
            ))}
          </Fragment>
        ) : (
          run
        ),
      )}
    </Line>
  )
}

const styles = StyleSheet.create({
  // From the baseline up, a little lower than that, so that it is centred on the figures.
  icon: {
    position: 'absolute',
    left: 0,
    bottom: 0,
    width: '100%',
    aspectRatio: 1,
    alignItems: 'center',
    justifyContent: 'center',
    transform: [{ translateY: '18%' }],
  },
  disc: { borderRadius: '50%', backgroundColor: '#7652B4' },
  picture: { width: '100%', height: '100%' },
  onDisc: { width: '75%', height: '75%' },
})
