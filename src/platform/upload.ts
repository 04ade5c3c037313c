import { File, Paths } from 'expo-file-system'

import type { FormPart, HttpRequest, HttpResponse } from './fetch'
import { withoutNotes } from './photos/withoutNotes'

let copies = 0

/** What goes up in the picture's place. The picture itself may be the user's own. */
const copyWithoutNotes = async (uri: string) => {
  const picture = withoutNotes(await new File(uri).bytes())
  const copy = new File(Paths.cache, `upload-${(copies += 1)}`)
  copy.write(picture)
  return copy
}

/** The phone's fetch takes no file addresses in a form; this request streams them from disk. */
const post = (url: string, form: FormData, { method, headers, signal }: Omit<HttpRequest, 'body'>) =>
  new Promise<HttpResponse>((resolve, reject) => {
    const request = new XMLHttpRequest()
    const abort = () => request.abort()
    request.open(method, url)
    request.withCredentials = false
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.onload = () => resolve({ status: request.status, text: request.responseText })
    request.onerror = () => reject(new TypeError('Upload failed'))
    request.onabort = () => reject(new Error('Upload aborted'))
    request.onloadend = () => signal.removeEventListener('abort', abort)
    signal.addEventListener('abort', abort)
    request.send(form)
  })

export const sendForm = async (url: string, parts: FormPart[], request: Omit<HttpRequest, 'body'>) => {
  const form = new FormData()
  const sent: File[] = []
  try {
    for (const { name, value } of parts) {
      if (typeof value === 'string') {
        form.append(name, value)
      } else {
        const copy = await copyWithoutNotes(value.uri)
        sent.push(copy)
        form.append(name, { ...value, uri: copy.uri } as unknown as Blob)
      }
    }
    if (request.signal.aborted) throw new Error('Upload aborted')
    return await post(url, form, request)
  } finally {
    // The system may have emptied the cache meanwhile.
    for (const copy of sent) if (copy.exists) copy.delete()
  }
}
