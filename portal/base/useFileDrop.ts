import { type DragEvent, useState } from 'react'

const carriesFiles = (event: DragEvent) => event.dataTransfer.types.includes('Files')

/** Spread `dropTarget` over the box that takes files. Dragged text and links pass it by. */
export function useFileDrop(take: (transfer: DataTransfer) => void) {
  const [dragging, setDragging] = useState(false)
  const dropTarget = {
    onDragOver(event: DragEvent) {
      if (!carriesFiles(event)) return
      event.preventDefault()
      setDragging(true)
    },
    onDragLeave(event: DragEvent) {
      if (!event.currentTarget.contains(event.relatedTarget as Node | null)) setDragging(false)
    },
    onDrop(event: DragEvent) {
      if (!carriesFiles(event)) return
      event.preventDefault()
      setDragging(false)
      take(event.dataTransfer)
    },
  }
  return { dragging, dropTarget }
}
