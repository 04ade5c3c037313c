/*
 * Covers the text form of commands in both directions, where 64-bit ids must survive JavaScript's
 * rounding. Reading turns long integers into strings, writing turns id strings back into bare
 * numbers, and the class of a command decides whether a reply gets the exact reading. The log
 * window for world updates is checked at the end.
 */
import { readCommand, writeCommand } from './commandText'
import { parseLosslessJson } from './losslessJson'
import { createGzqsLogWindow, gzqsReceiveLogCommand } from './receiveLog'
import { isLifestyleCommand, isVodCommand, isZavCommand } from './realtimeCommand'

/**
 * The largest signed 64-bit integer; as a JavaScript number it would be rounded to
 * 9223372036854775808.
 */
const BIG = '9223372036854775807'
const noTag = () => undefined

describe('lossless reading', () => {
  // The border is the largest integer a double holds without ambiguity: 9007199254740991 stays a
  // number and 9007199254740992 becomes a string. Digits inside strings, fractions and exponents
  // are left alone.
  test.each([
    [`{"id":${BIG},"rate":1.5,"note":"${BIG}"}`, { id: BIG, rate: 1.5, note: BIG }],
    [`[ -${BIG} ,${BIG}\n]`, [`-${BIG}`, BIG]],
    [BIG, BIG],
    ['[9007199254740991,9007199254740992]', [9007199254740991, '9007199254740992']],
    [`{"a":"x\\\\","b":${BIG}}`, { a: 'x\\', b: BIG }],
    [`{"a":"\\",${BIG},\\"","b":[${BIG}]}`, { a: `",${BIG},"`, b: [BIG] }],
    [`["no: ${BIG}, 12"]`, [`no: ${BIG}, 12`]],
    [
      `[0.${BIG},${BIG}.5,${BIG}e2,1e-0000000000000000]`,
      [Number(`0.${BIG}`), Number(`${BIG}.5`), Number(`${BIG}e2`), 1],
    ],
  ])('%s', (text, value) => {
    expect(parseLosslessJson(text)).toEqual(value)
  })

  // The growing key moves the number through 34 starting offsets. Its value would round to
  // 9007199254740992, so a missed offset shows up in the result.
  test('finds a long integer wherever it starts', () => {
    for (let shift = 0; shift < 34; shift++) {
      const text = `{"${'k'.repeat(shift)}":9007199254740993,"n":1}`
      expect(parseLosslessJson(text)).toEqual({ ['k'.repeat(shift)]: '9007199254740993', n: 1 })
    }
  })

  // Quoting long digits blindly would repair some of these, such as turning a bare numeric key
  // into a valid one. The error has to survive.
  test.each([`{${BIG}:1}`, `{"a":1,${BIG} :1}`, `[0${BIG}]`, `[+${BIG}]`, `["a"${BIG}]`, `[${BIG}`, ''])(
    'malformed text stays malformed: %s',
    text => {
      expect(() => parseLosslessJson(text)).toThrow(SyntaxError)
    },
  )
})

describe('strict writing of identifiers', () => {
  const write = (data: unknown) => writeCommand({ id: '5', code: '220101', data })

  // The field name and the value decide together: "007" under cardId becomes 7, while "-5" under
  // id and digits under userNo or requestId stay strings. Undefined follows JSON: dropped as a
  // property, null in an array.
  test.each([
    [{ productId: BIG }, `{"productId":${BIG}}`],
    [{ cardId: '007', order_id: '0' }, '{"cardId":7,"order_id":0}'],
    [{ id: '-5', userNo: '12', paid: '3' }, '{"id":"-5","userNo":"12","paid":"3"}'],
    [{ requestId: '123' }, '{"requestId":"123"}'],
    [{ ids: ['1', '2'], rows: [{ expectedVersion: '3' }] }, '{"ids":["1","2"],"rows":[{"expectedVersion":3}]}'],
    [{ itemId: ['1', undefined], gone: undefined, none: null }, '{"itemId":["1",null],"none":null}'],
  ])('%p', (data, json) => {
    expect(write(data)).toBe(`{"id":"5","code":"220101","data":${json}}`)
  })

  // The first value is one above the signed 64-bit maximum. A number of 2 ** 53 is refused because
  // it may already have been rounded before it got here.
  test.each([
    [{ productId: '9223372036854775808' }, '编号超出允许范围'],
    [{ id: 1.5 }, '编号必须保留完整整数精度'],
    [{ deep: [{ userId: 2 ** 53 }] }, '编号必须保留完整整数精度'],
    [{ requestId: 'a b' }, '业务请求编号必须为 1～48 位字母、数字、冒号、下划线或短横线'],
    [{ requestId: ['a'] }, '业务请求编号必须为 1～48 位字母、数字、冒号、下划线或短横线'],
  ])('refuses %p', (data, message) => {
    expect(() => write(data)).toThrow(message)
  })
})

describe('classes of commands', () => {
  test('lifestyle commands by code', () => {
    expect(['001001', '200013', '210199', '240105', '100045', 'syncHomeSummary'].every(isLifestyleCommand)).toBe(true)
    expect(['200001', '200014', '240106', '100003', 'WALLET_CHANGED', '2101001'].some(isLifestyleCommand)).toBe(false)
  })

  // For an array, one record of another game is enough to say no, and an empty array is no as
  // well, although a plain every() would be true for it.
  test('game commands by tag, condition or every record of their data', () => {
    expect(isVodCommand({ code: '004001' }, 'VAV')).toBe(true)
    expect(isVodCommand({ code: '004015', condition: 'VOD' })).toBe(true)
    expect(isVodCommand({ code: 'updateGameInfo', data: [{ gameId: 1 }, { gameCode: 'VAV' }] })).toBe(true)
    expect(isVodCommand({ code: 'updateGameInfo', data: [{ gameId: 1 }, { gameCode: 'ZAV', gameId: 1 }] })).toBe(false)
    expect(isVodCommand({ code: 'updateGameInfo', data: [] })).toBe(false)
    expect(isVodCommand({ code: '004032' }, 'VOD')).toBe(false)
    expect(isZavCommand({ code: '004065' })).toBe(true)
    expect(isZavCommand({ code: '004002' }, 'ZAV')).toBe(false)
    expect(isZavCommand({ code: '100033', data: { gameCode: 'ZAV' } })).toBe(true)
  })

  // A reply carries no game tag, so the tag is looked up by command id: 004001 is rounded until
  // cmd_1 is known as ZAV.
  test('the class decides whether a reply keeps its long integers', () => {
    const reply = (code: string) => `{"id":"cmd_1","code":"${code}","data":{"id":${BIG}}}`
    const rounded = { data: { id: Number(BIG) } }
    const exact = { data: { id: BIG } }
    expect(readCommand(reply('220101'), noTag)).toMatchObject(exact)
    expect(readCommand(reply('100050'), noTag)).toMatchObject(rounded)
    expect(readCommand(reply('004001'), noTag)).toMatchObject(rounded)
    expect(readCommand(reply('004001'), id => (id === 'cmd_1' ? 'ZAV' : undefined))).toMatchObject(exact)
  })
})

describe('the records page of the box offer', () => {
  test('keeps every id and cursor as a text', () => {
    // Mixes a spaced key, a short id, a null id and an escaped "id" inside a note; just the real
    // id and cursor values become strings, and no stays the number 7.
    const text = `{"code":"004032","data":{"rows":[{"id" : 12,"no":7,"note":"\\"id\\":5"}],"nextCursor":${BIG},"id":null}}`
    expect(readCommand(text, noTag)).toEqual({
      code: '004032',
      data: { rows: [{ id: '12', no: 7, note: '"id":5' }], nextCursor: BIG, id: null },
    })
  })

  // The cursor is written after the other fields even when it was given first, and its digits are
  // kept beyond what a number could hold.
  test.each([
    [{ cursor: '9007199254740993', limit: 20 }, '{"code":"004032","data":{"limit":20,"cursor":9007199254740993}}'],
    [{ cursor: 5 }, '{"code":"004032","data":{"cursor":5}}'],
    [{ limit: 20, cursor: null }, '{"code":"004032","data":{"limit":20,"cursor":null}}'],
  ])('sends its cursor as a number: %p', (data, text) => {
    expect(writeCommand({ code: '004032', data })).toBe(text)
  })

  // Zero, a leading zero, an inexact number, a value above 64 bits and a non-number are each
  // refused, with the error naming the field.
  test.each([0, '01', 2 ** 53, '9223372036854775808', 'x'])('refuses the cursor %p', cursor => {
    expect(() => writeCommand({ code: '004032', data: { cursor } })).toThrow(
      expect.objectContaining({ name: 'BxxzContractError', field: 'cursor' }),
    )
  })
})

test('world updates are logged once a second with the number they stand for', () => {
  const window = createGzqsLogWindow()
  const update = {
    code: '900200',
    type: 'PUSH',
    data: { gameCode: 'GZQS', eventType: 'WORLD_UPDATED', players: [1, 2] },
  }
  // 5000 logs itself; 5400 and 5999 fall within its second and are held back; 6000 logs 3,
  // counting those two and itself. 5500 lies before the last log, so a clock that steps back
  // starts a new window with 1.
  const samples = [5000, 5400, 5999, 6000, 5500].map(now => {
    const logged = gzqsReceiveLogCommand(update, window, now)
    return logged && (logged.data as { summarizedSamples: number }).summarizedSamples
  })
  expect(samples).toEqual([1, null, null, 3, 1])
})
