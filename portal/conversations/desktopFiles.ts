// Files that only the desktop program can read. In a browser, each function returns a fallback, so that callers need no
// special case.
import { type DesktopFile, desktopBridge } from '#core/desktopBridge.ts'

// Use a plain loop, since a callback for each of 40 million bytes would freeze the window.
function decodeBase64(base64: string): Uint8Array<ArrayBuffer> {
  const binary = atob(base64)
  const bytes = new Uint8Array(binary.length)
  for (let index = 0; index < bytes.length; index += 1) bytes[index] = binary.charCodeAt(index)
  return bytes
}

export function filesFromBase64(records: DesktopFile[]): File[] {
  return records.map(({ name, base64 }) => new File([decodeBase64(base64)], name))
}

/**
 * Returns the chosen files, or an empty list if the user cancels. Returns null in a browser, where the caller opens the
 * page's file chooser.
 */
export async function pickDesktopFiles(): Promise<File[] | null> {
  const records = await desktopBridge()?.pickFiles?.()
  return records ? filesFromBase64(records) : null
}

export function splitDroppedItems(transfer: DataTransfer): { files: File[]; hasFolders: boolean } {
  if (!transfer.items?.length || !desktopBridge()?.readDroppedFolders) {
    return { files: [...transfer.files], hasFolders: false }
  }
  const items = [...transfer.items].filter(({ kind }) => kind === 'file')
  const isFolder = (item: DataTransferItem) => Boolean(item.webkitGetAsEntry()?.isDirectory)
  return {
    files: items.flatMap((item) => (isFolder(item) ? [] : (item.getAsFile() ?? []))),
    hasFolders: items.some(isFolder),
  }
}

/** Returns the documents in the folders that were last dropped on the window. */
export async function readDroppedFolderFiles(): Promise<File[]> {
  return filesFromBase64((await desktopBridge()?.readDroppedFolders?.()) ?? [])
}
