import type { FormPart, HttpRequest, HttpResponse } from './fetch'

/** The phone's fetch takes no file addresses in a form; this request streams them from disk. */
export const sendForm = (url: string, parts: FormPart[], { method, headers, signal }: Omit<HttpRequest, 'body'>) =>
  new Promise<HttpResponse>((resolve, reject) => {
    const form = new FormData()
    for (const { name, value } of parts) form.append(name, value as string)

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
