import { createContext, type ReactNode, type RefObject, use, useLayoutEffect, useRef } from 'react'
import { ScrollView, type ScrollViewProps, View } from 'react-native'

import { fadingTop } from './fadingTop'
import { PullRefresh } from './PullRefresh'

interface PagedList {
  start: RefObject<View | null>
  /** The user has asked for another part of the list. */
  awaitPart: (offset: number) => void
  showPart: (offset: number) => void
}

const PagedListContext = createContext<PagedList | null>(null)

/** Turns to another part of a list, which the page around it then shows from the first row. */
export const useTurning = (shownOffset: number, onChange: (offset: number) => void) => {
  const list = use(PagedListContext)
  useLayoutEffect(() => list?.showPart(shownOffset), [list, shownOffset])
  return (offset: number) => {
    list?.awaitPart(offset)
    onChange(offset)
  }
}

/** The `ref` of what a list begins with, where the page has more above it. */
export const useListStart = () => use(PagedListContext)?.start

export interface PageScrollerProps extends Pick<ScrollViewProps, 'contentContainerStyle'> {
  onRefresh?: () => void
  refreshing: boolean
  children: ReactNode
}

/** What scrolls below a page's header. */
export const PageScroller = ({ contentContainerStyle, onRefresh, refreshing, children }: PageScrollerProps) => {
  const scroller = useRef<ScrollView>(null)
  const content = useRef<View>(null)
  const start = useRef<View>(null)
  const awaited = useRef<number>(null)
  const scrollTo = (y: number) => scroller.current?.scrollTo({ y, animated: false })

  const awaitPart = (offset: number) => {
    awaited.current = offset
  }
  // A filter above the list brings another part too, but must stay under the user's thumb.
  const showPart = (offset: number) => {
    if (offset !== awaited.current) return
    awaited.current = null
    if (start.current && content.current) start.current.measureLayout(content.current, (_left, top) => scrollTo(top))
    else scrollTo(0)
  }

  return (
    <ScrollView
      {...fadingTop}
      ref={scroller}
      contentContainerStyle={contentContainerStyle}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      refreshControl={onRefresh && <PullRefresh refreshing={refreshing} onRefresh={onRefresh} />}
    >
      <View ref={content}>
        <PagedListContext value={{ start, awaitPart, showPart }}>{children}</PagedListContext>
      </View>
    </ScrollView>
  )
}
