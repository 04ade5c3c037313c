import type { FormPart, HttpRequest, HttpResponse } from './fetch'
import { withoutNotes } from './photos/withoutNotes'

const pictureAt = async (uri: string, type: string) => {
  const file = await (await fetch(uri)).arrayBuffer()
  return new Blob([withoutNotes(new Uint8Array(file))], { type })
}

export const sendForm = async (
  url: string,
  parts: FormPart[],
  request: Omit<HttpRequest, 'body'>,
): Promise<HttpResponse> => {
  const form = new FormData()
  for (const { name, value } of parts) {
    if (typeof value === 'string') form.append(name, value)
    else form.append(name, await pictureAt(value.uri, value.type), value.name)
  }
  const response = await fetch(url, { ...request, body: form, credentials: 'omit' })
  return { status: response.status, text: await response.text() }
}
