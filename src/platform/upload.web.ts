import type { FormPart, HttpRequest, HttpResponse } from './fetch'

export const sendForm = async (
  url: string,
  parts: FormPart[],
  request: Omit<HttpRequest, 'body'>,
): Promise<HttpResponse> => {
  const form = new FormData()
  for (const { name, value } of parts) {
    if (typeof value === 'string') form.append(name, value)
    else form.append(name, await (await fetch(value.uri)).blob(), value.name)
  }
  const response = await fetch(url, { ...request, body: form, credentials: 'omit' })
  return { status: response.status, text: await response.text() }
}
