/*
 * Measures what the app's own reading and writing of messages costs beside the plain built-in way.
 * Each comparison prepares its input first and hands two functions to compare, which times them in
 * turns. It covers replies with and without long ids, commands, and amounts of money.
 */
import { ungzip } from 'pako'

import { readCommand, writeCommand } from '#/core/backend/codec/commandText'
import { decodeFrame, encodeFrame, type WebsocketProtocol } from '#/core/backend/codec/frame'
import { assetToScaledUnits, scaledUnitsToAsset } from '#/core/backend/walletAmounts'

import { compare } from './measure'

const REPLY_BYTES = 200_000
const HEADER_BYTES = 5
/**
 * This is 2 ** 53 + 1, the first whole number that a double can't hold; JSON.parse would round it
 * to one less.
 */
const FIRST_LONG_ID = 9_007_199_254_740_993n

const protocol: WebsocketProtocol = {
  wireVersion: 2,
  compressions: ['gzip'],
  compressionThresholdBytes: 1024,
  compressionMinSavingPercent: 10,
  maxDecompressedBytes: 1_000_000,
  maxWireMessageBytes: 1_000_000,
}

/**
 * Written by hand because JSON.stringify refuses a bigint, and the id must stand there as a bare
 * number. Row 3 has the price 3.00314187.
 */
const row = (index: number, id: number | bigint) =>
  `{"id":${id},"orderNo":"mh-${(index * 7919).toString(36)}","productName":"运动补给 ${index}",` +
  `"price":"${index}.${String(index * 104729).padStart(8, '0')}","status":"SHIPPED","quantity":${index % 9},` +
  `"createdAt":"2026-03-0${(index % 9) + 1}T08:00:00.000Z","addressId":${index + 17}}`

/** A compressed page of orders, of which the first `longIds` have an id beyond the safe range. */
const replyFrame = (longIds: number) => {
  const rows: string[] = []
  // Adds the length of the newest row on each turn and stops once the rows together reach 200,000
  // characters.
  for (let size = 0; size < REPLY_BYTES; size += rows.at(-1)?.length ?? 0) {
    const index = rows.length
    rows.push(row(index, index < longIds ? FIRST_LONG_ID + BigInt(index) : index))
  }
  // Fewer rows would make the task's name claim more long ids than were read.
  if (rows.length < longIds) throw new Error(`Only ${rows.length} rows fit into the reply`)
  const text = `{"id":"cmd_1","code":"220104","type":"REQUEST","success":true,"data":{"rows":[${rows.join(',')}]}}`
  return encodeFrame(text, protocol)
}

const noTag = () => undefined

const compareReading = (task: string, longIds: number, aim: string) => {
  // Built once, outside the timed functions, so that encoding doesn't count.
  const frame = replyFrame(longIds)
  return compare(
    task,
    () => readCommand(decodeFrame(frame, protocol), noTag),
    () => JSON.parse(new TextDecoder().decode(ungzip(frame.subarray(HEADER_BYTES)))),
    aim,
  )
}

const command = {
  id: 'cmd_m1abcdef',
  code: '220105',
  type: 'REQUEST',
  protocolVersion: 1,
  requestTime: '2026-03-01T08:00:00.000Z',
  traceId: 'trace_m1abcdef',
  success: true,
  data: { productId: '9007199254740993', quantity: 2, addressId: '17', requestId: 'mh-m1abcdef-0123456789ab' },
}

/**
 * Returns a function instead of running the loop, since compare must start it anew for each round.
 */
const repeat = (times: number, work: (index: number) => unknown) => () => {
  for (let index = 0; index < times; index++) work(index)
}

const compareAmounts = () => {
  // Eight decimals throughout: amount 2 is 74.00199982, and its digits 7400199982 are the same
  // value in the smallest unit. The bare side can thus use BigInt and String alone.
  const texts = Array.from({ length: 1000 }, (_, index) => `${index * 37}.${String(index * 99991).padStart(8, '0')}`)
  const digits = texts.map(text => text.replace('.', ''))
  const sum = (amounts: string[], read: (text: string) => bigint, write: (units: bigint) => string) =>
    repeat(1_000_000, index => write(read(amounts[index % 1000] ?? '') + 1n))
  return compare(
    'a million amounts: read, add, write',
    sum(texts, assetToScaledUnits, scaledUnitsToAsset),
    sum(digits, BigInt, String),
  )
}

export const wireRows = () => [
  compareReading('read a 200 KB reply', 0, '≤ 1.3'),
  compareReading('read a 200 KB reply with 1,000 long ids', 1000, '≤ 3'),
  compare(
    'write 10,000 commands',
    repeat(10_000, () => writeCommand(command)),
    repeat(10_000, () => JSON.stringify(command)),
  ),
  compareAmounts(),
]
