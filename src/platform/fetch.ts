import { sendForm } from './upload'

/**
 * A picture that the device can read: a local address on the phone, a blob or data address in the browser. It goes up
 * without the camera's notes.
 */
export interface UploadFile {
  uri: string
  name: string
  type: string
}

export interface FormPart {
  name: string
  value: string | UploadFile
}

export interface HttpRequest {
  method: 'GET' | 'POST'
  headers: Record<string, string>
  /** Parts travel as a multipart form, whose content type the platform supplies. */
  body?: string | FormPart[]
  cache?: 'no-store'
  signal: AbortSignal
}

export interface HttpResponse {
  status: number
  text: string
}

/** One HTTP exchange, the body read to its end. Fails when there is no answer or the signal aborts it. */
export type Fetch = (url: string, request: HttpRequest) => Promise<HttpResponse>

export const deviceFetch: Fetch = async (url, { body, ...request }) => {
  if (Array.isArray(body)) return sendForm(url, body, request)
  // The service knows users by their token; cookies would only leak between accounts.
  const response = await fetch(url, { ...request, body, credentials: 'omit' })
  return { status: response.status, text: await response.text() }
}
