import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useSearchParams } from 'react-router'
import { createStore, useStore } from '#base/store.ts'
import { prefersReducedMotion, useReducedMotion } from '#base/useMediaQuery.ts'
import type { Language } from '#locale/language.ts'
import {
  cellIndexes,
  createTileLayout,
  fitTilesToContainer,
  mosaicCellTone,
  moveOneTile,
  type TileLayout,
} from './mosaicLayout.ts'
import { type MosaicTile, mosaicTiles } from './mosaicTiles.tsx'

const MOVE_EVERY_MS = 2200
const GLIDE = { duration: 780, easing: 'cubic-bezier(.3, .9, .3, 1.08)' }
const GAP = 5

const UNMEASURED = createTileLayout()
/**
 * Kept outside the component, so that the tiles stay in place when the visitor goes from one account page to the next.
 */
const mosaicMemory = createStore(UNMEASURED)

function cellStyle(position: number, { columns, cell }: TileLayout) {
  const side = cell - 2 * GAP
  return {
    left: (position % columns) * cell + GAP,
    top: Math.floor(position / columns) * cell + GAP,
    width: side,
    height: side,
  }
}

function Tile({ tile, style }: { tile: MosaicTile; style: ReturnType<typeof cellStyle> }) {
  const element = useRef<HTMLDivElement>(null)
  const previous = useRef(style)
  useLayoutEffect(() => {
    const from = previous.current
    previous.current = style
    const [x, y] = [from.left - style.left, from.top - style.top]
    if (!(x || y) || from.width !== style.width || document.hidden || prefersReducedMotion()) return
    element.current?.animate({ transform: [`translate(${x}px, ${y}px) scale(0.96)`, 'none'], zIndex: [1, 1] }, GLIDE)
  }, [style])
  return (
    <div ref={element} data-look={tile.look} className="mosaic-tile" style={style}>
      {tile.body}
    </div>
  )
}

export function TileMosaic({ lang }: { lang: Language }) {
  const mosaic = useStore(mosaicMemory)
  const container = useRef<HTMLDivElement>(null)
  const reducedMotion = useReducedMotion()
  const [query] = useSearchParams()

  // On the first account page that the visitor opens, render the tiles only after their container was measured, so that
  // the form is shown first.
  const [measured, setMeasured] = useState(mosaic !== UNMEASURED)

  useEffect(() => {
    const element = container.current
    if (!element) return
    const observer = new ResizeObserver(() => {
      mosaicMemory.update((current) => fitTilesToContainer(current, element.clientWidth, element.clientHeight))
      setMeasured(true)
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [])

  useEffect(() => {
    if (reducedMotion) return
    const timer = setInterval(() => document.hidden || mosaicMemory.update(moveOneTile), MOVE_EVERY_MS)
    return () => clearInterval(timer)
  }, [reducedMotion])

  return (
    <div ref={container} className="-mx-1.25 my-2 flex min-h-0 flex-1 select-none items-center overflow-y-clip">
      {measured && (
        <div className="relative w-full" style={{ height: mosaic.rows * mosaic.cell }}>
          {cellIndexes(mosaic).map((cell) => (
            <div
              key={cell}
              className="absolute rounded-[20px] bg-white"
              style={{ ...cellStyle(cell, mosaic), opacity: mosaicCellTone(cell, mosaic.columns) }}
            />
          ))}
          {mosaicTiles(lang, query.get('pais')).map((tile, index) => {
            const position = mosaic.positions[index]
            return position !== undefined && <Tile key={tile.id} tile={tile} style={cellStyle(position, mosaic)} />
          })}
        </div>
      )}
    </div>
  )
}
