/*
 * Walks a skeleton document and throws at the first field, blend or attachment type that the
 * figures can't show. Fields are compared with a list for each kind of part, while blends and
 * types are compared by value. It returns nothing: coming back without an error is the answer.
 */
import type { SkeletonDocument } from './document'

/** Everything that the figures show, by the part of a document; what else the format knows would be drawn wrongly. */
const fields = {
  document: ['skeleton', 'bones', 'slots', 'skins', 'animations', 'events'],
  bone: ['name', 'parent', 'length', 'x', 'y', 'rotation', 'scaleX', 'scaleY', 'shearX', 'shearY', 'color'],
  slot: ['name', 'bone', 'color', 'attachment', 'blend'],
  animation: ['bones', 'slots', 'drawOrder', 'events'],
  'bone timeline': ['rotate', 'translate', 'scale', 'shear'],
  'slot timeline': ['attachment', 'color'],
}

const refuse = (part: string, field: string, value: unknown) => {
  throw new Error(`Figures can't show this ${part}: ${field} ${JSON.stringify(value).slice(0, 60)}`)
}

const check = (part: keyof typeof fields, entry: object) => {
  for (const [field, value] of Object.entries(entry)) {
    // Defaults and empty lists change nothing in the picture, so an unlisted field may hold them:
    // an empty `ik` list passes, one with an entry is refused.
    const saysNothing = value === 'normal' || (Array.isArray(value) && !value.length)
    if (!fields[part].includes(field) && !saysNothing) refuse(part, field, value)
  }
}

/** Throws for a document that would silently look other than its artist drew it. */
export const refuseUnread = (document: SkeletonDocument) => {
  const { bones, slots = [], skins = [], animations = {} } = document
  check('document', document)
  for (const bone of bones) check('bone', bone)
  for (const slot of slots) {
    check('slot', slot)
    // The declared type knows only additive, but parsed JSON can hold any blend, hence the wider
    // cast.
    const { blend = 'normal' } = slot as { blend?: string }
    if (blend !== 'normal' && blend !== 'additive') refuse('slot', 'blend', blend)
  }
  for (const { attachments = {} } of skins)
    for (const entry of Object.values(attachments).flatMap(Object.values)) {
      // An attachment without a type is a region. Only the type is tested here, not the
      // attachment's other fields.
      const { type = 'region' } = entry as { type?: string }
      if (type !== 'region' && type !== 'mesh') refuse('attachment', 'type', type)
    }
  for (const animation of Object.values(animations)) {
    check('animation', animation)
    for (const timelines of Object.values(animation.bones ?? {})) check('bone timeline', timelines)
    for (const timelines of Object.values(animation.slots ?? {})) check('slot timeline', timelines)
  }
}
