const FILE = 'file://'

/** A browser has no files of its own: those of the page's own server stand for them. */
export const localAddress = (uri: string): string => {
  const { pathname, search } = new URL(uri, window.location.href)
  return FILE + pathname + search
}

const served = (address: string) => address.slice(FILE.length)

export const readLocalText = async (address: string): Promise<string> => {
  const reply = await fetch(served(address))
  if (!reply.ok) throw new Error(`Not served: ${served(address)}`)
  return reply.text()
}

export const loadLocalPicture = async (address: string): Promise<TexImageSource> => {
  const picture = new Image()
  picture.src = served(address)
  await picture.decode()
  return picture
}
