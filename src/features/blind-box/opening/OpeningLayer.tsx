/*
 * Puts the step of an opening that `state` names into a single modal: the panel to confirm, the
 * reveal, or the equipment won. Nothing is kept here; `opening` gets the user's answers through
 * its callbacks, and the next `state` decides what is drawn. The modal is visible while at least
 * one of the three is set.
 */
import { Modal } from 'react-native'

import { BlindBoxReveal } from '../reveal/BlindBoxReveal'
import type { BoxOpening, OpeningInputs, OpeningState } from './BoxOpening'
import { ConfirmPanel } from './ConfirmPanel'
import { ResultPanel } from './ResultPanel'

export interface OpeningLayerProps {
  opening: BoxOpening
  state: OpeningState
  inputs: OpeningInputs
  onEquipment: (id: string) => void
}

/** What lies over the zone page while a box is being opened. One window for all of it, so that nothing flashes between. */
export const OpeningLayer = ({ opening, state, inputs, onEquipment }: OpeningLayerProps) => {
  const { confirming, reveal, won } = state
  return (
    <Modal
      visible={!!(confirming || reveal || won)}
      transparent
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      supportedOrientations={['portrait', 'portrait-upside-down', 'landscape', 'landscape-left', 'landscape-right']}
      onRequestClose={opening.back}
    >
      {confirming ? <ConfirmPanel zone={confirming} opening={opening} state={state} inputs={inputs} /> : null}
      {reveal ? <BlindBoxReveal {...reveal} onComplete={opening.endReveal} /> : null}
      {won ? (
        <ResultPanel
          equipment={won}
          onClose={opening.closeResult}
          onView={() => {
            // The result goes first: a modal that stayed visible would lie over whatever
            // `onEquipment` brings up.
            opening.closeResult()
            onEquipment(won.id)
          }}
        />
      ) : null}
    </Modal>
  )
}
