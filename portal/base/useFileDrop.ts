import { type DragEvent as ReactDragEvent, useEffect, useEffectEvent, useState } from 'react'

type FileDrag = DragEvent | ReactDragEvent

const isDraggingFiles = ({ dataTransfer }: FileDrag) => Boolean(dataTransfer?.types.includes('Files'))

/**
 * Spread `dropTarget` on the element that accepts files. Dragged text and links are ignored. With `wholePage`, files
 * may be dropped anywhere on the page, except on another drop target or while a dialog is open.
 */
export function useFileDrop(handleDrop: (transfer: DataTransfer) => void, wholePage = false) {
  const [dragging, setDragging] = useState(false)
  const [dropElement, setDropElement] = useState<Element | null>(null)

  function onDragOver(event: FileDrag) {
    if (!isDraggingFiles(event)) return
    event.preventDefault()
    setDragging(true)
  }
  function onDrop(event: FileDrag) {
    if (!isDraggingFiles(event) || !event.dataTransfer) return
    event.preventDefault()
    setDragging(false)
    handleDrop(event.dataTransfer)
  }
  function onDragLeave({ currentTarget, relatedTarget }: ReactDragEvent) {
    if (!currentTarget.contains(relatedTarget as Node | null)) setDragging(false)
  }

  const handlePageDrag = useEffectEvent((event: DragEvent) => {
    const isTaken = event.defaultPrevented || dropElement?.closest('[aria-hidden=true]')
    const hasLeftPage = event.type === 'dragleave' && !event.relatedTarget
    if (isTaken || hasLeftPage) setDragging(false)
    else if (event.type === 'dragover') onDragOver(event)
    else if (event.type === 'drop') onDrop(event)
  })
  useEffect(() => {
    if (!wholePage) return
    const listening = new AbortController()
    for (const type of ['dragover', 'dragleave', 'drop'] as const)
      document.addEventListener(type, handlePageDrag, listening)
    return () => listening.abort()
  }, [wholePage])

  return { dragging, dropTarget: wholePage ? { ref: setDropElement } : { onDragOver, onDragLeave, onDrop } }
}

/** If a file is dropped outside of all drop targets, the browser would open it in place of the portal. */
export function preventStrayFileDrops() {
  addEventListener('dragover', (event) => {
    if (event.defaultPrevented || !event.dataTransfer || !isDraggingFiles(event)) return
    event.preventDefault()
    event.dataTransfer.dropEffect = 'none'
  })
}
