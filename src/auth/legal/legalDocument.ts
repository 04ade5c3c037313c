/**
 * Describes a legal text as plain data, from title to items.
 */
export interface LegalSection {
  title: string
  paragraphs?: string[]
  items?: string[]
}

export interface LegalDocument {
  title: string
  intro: string[]
  sections: LegalSection[]
}
