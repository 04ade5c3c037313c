import type { Fetch, HttpRequest } from '../fetch'

type Answer = { status?: number; body: unknown } | 'silence' | 'failure'

export interface SentRequest extends HttpRequest {
  url: string
}

/** Answers by address; a text body goes out as it is, anything else as JSON. */
export class ScriptedFetch {
  readonly sent: SentRequest[] = []
  private readonly answers = new Map<string, (request: SentRequest) => Answer | Promise<Answer>>()

  /** The address may be given by its beginning; the longest one that fits answers. */
  on(url: string, answer: Answer | ((request: SentRequest) => Answer | Promise<Answer>)) {
    this.answers.set(url, typeof answer === 'function' ? answer : () => answer)
    return this
  }

  get urls() {
    return this.sent.map(({ url }) => url)
  }

  fetch: Fetch = async (url, request) => {
    const sent = { url, ...request }
    this.sent.push(sent)
    const [known] = [...this.answers.keys()].filter(key => url.startsWith(key)).sort((a, b) => b.length - a.length)
    const answer = (known !== undefined && (await this.answers.get(known)?.(sent))) || 'failure'
    if (answer === 'failure') throw new TypeError('Network request failed')
    if (answer === 'silence') {
      return new Promise((_, reject) => request.signal.addEventListener('abort', () => reject(new Error('Aborted'))))
    }
    const { status = 200, body } = answer
    return { status, text: typeof body === 'string' ? body : JSON.stringify(body) }
  }
}
