import { createContext, type ReactNode, type RefObject, use, useLayoutEffect, useRef } from 'react'
import { ScrollView, type ScrollViewProps, View } from 'react-native'

import { fadingTop } from './fadingTop'
import { PullRefresh } from './PullRefresh'

interface PagedList {
  start: RefObject<View | null>
  show: (offset: number) => void
}

const PagedListContext = createContext<PagedList | null>(null)

/** Tells the page around a list which part of the list it holds: another part is read from its first row. */
export const useShownPart = (offset: number) => {
  const list = use(PagedListContext)
  useLayoutEffect(() => list?.show(offset), [list, offset])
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
  const shown = useRef<number>(null)
  const scrollTo = (y: number) => scroller.current?.scrollTo({ y, animated: false })

  const show = (offset: number) => {
    const isOther = shown.current !== null && shown.current !== offset
    shown.current = offset
    if (!isOther) return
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
        <PagedListContext value={{ start, show }}>{children}</PagedListContext>
      </View>
    </ScrollView>
  )
}
