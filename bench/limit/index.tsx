/*
 * Shows a user's nickname after the least talk with the service that yields it. The page takes the
 * service's address and an access token from its own query, asks over HTTP for the protocol and a
 * ticket, then opens a socket and sends one command. The heading appears once the reply is
 * decoded.
 */
import { registerRootComponent } from 'expo'
import { useEffect, useState } from 'react'
import { Text } from 'react-native'

import { decodeFrame, encodeFrame, type WebsocketProtocol } from '#/core/backend/codec/frame'

interface Reply<T> {
  data: T
}

const askHttp = async <T,>(url: string, request?: RequestInit) => {
  const { data } = (await (await fetch(url, request)).json()) as Reply<T>
  return data
}

/**
 * Listens for the next such event only, so it must be called before that event can fire; a failed
 * connection doesn't settle it.
 */
const happens = <T extends Event>(socket: WebSocket, name: string) =>
  new Promise<T>(resolve => socket.addEventListener(name, event => resolve(event as T), { once: true }))

/** Discovery, ticket, channel and first command: what the service demands before it shows anything. */
const readSnapshot = async (service: string, accessToken: string) => {
  const { websocketProtocol } = await askHttp<{ websocketProtocol: WebsocketProtocol }>(`${service}/api/v1/bootstrap`)
  const { ticket, wsEndpoints } = await askHttp<{ ticket: string; wsEndpoints: string[] }>(
    `${service}/api/v1/auth/ws-ticket`,
    {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${accessToken}` },
      body: '{}',
    },
  )
  // The ticket travels in the address because a browser's WebSocket can't set an Authorization
  // header.
  const socket = new WebSocket(`${wsEndpoints[0]}?ticket=${ticket}&protocol=2&compression=gzip`)
  // Without this, binary messages would arrive as Blobs, which the Uint8Array below can't unpack.
  socket.binaryType = 'arraybuffer'
  await happens(socket, 'open')
  const command = { id: 'first', code: '001001', type: 'REQUEST', protocolVersion: 1, data: {} }
  socket.send(encodeFrame(JSON.stringify(command), websocketProtocol))
  // The first message after the command is taken as its reply, without comparing ids.
  const { data } = await happens<MessageEvent<ArrayBuffer>>(socket, 'message')
  const snapshot = JSON.parse(decodeFrame(new Uint8Array(data), websocketProtocol)) as Reply<{
    user: { nickname: string }
  }>
  return snapshot.data
}

const address = new URLSearchParams(location.search)

const Page = () => {
  const [nickname, setNickname] = useState('')
  useEffect(() => {
    void readSnapshot(address.get('service') ?? '', address.get('token') ?? '').then(({ user }) =>
      setNickname(user.nickname),
    )
  }, [])
  return nickname && <Text accessibilityRole="header">{nickname}</Text>
}

registerRootComponent(Page)
