/*
 * Cuts a form body at its boundary marks. Named parts whose head holds a filename are kept as raw
 * bytes, other named parts as UTF-8 text.
 */
import { refuse, type UploadedFile } from '../kit'

const NAME = /\bname="([^"]*)"/
const FILE_NAME = /\bfilename="/
const MOST_PARTS = 20

/** Splits a form body into its texts and files. */
export const readForm = (body: Buffer, contentType: string) => {
  const boundary = /boundary=(?:"([^"]+)"|([^;\s]+))/.exec(contentType)
  const mark = Buffer.from(`\r\n--${boundary?.[1] ?? boundary?.[2] ?? refuse('INVALID_ARGUMENT', '表单格式错误')}`)
  const fields: Record<string, string> = {}
  const files: UploadedFile[] = []
  // The first boundary has no line before it.
  const rest = Buffer.concat([Buffer.from('\r\n'), body])

  let start = rest.indexOf(mark)
  for (let part = 0; start >= 0 && part < MOST_PARTS; part++) {
    const end = rest.indexOf(mark, start + mark.length)
    if (end < 0) break
    const content = rest.subarray(start + mark.length + 2, end)
    // The mark that ends this part also opens the next. Moving on before the checks below keeps a
    // skipped part from being read again.
    start = end
    const split = content.indexOf('\r\n\r\n')
    if (split < 0) continue
    const head = content.subarray(0, split).toString('utf8')
    const value = content.subarray(split + 4)
    const name = NAME.exec(head)?.[1]
    if (name === undefined) continue
    // Copies the bytes, because a subarray would keep the memory of the whole body alive.
    if (FILE_NAME.test(head)) files.push({ field: name, bytes: Buffer.from(value) })
    else fields[name] = value.toString('utf8')
  }
  return { fields, files }
}
