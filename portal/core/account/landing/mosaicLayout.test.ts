import { expect, test } from 'vitest'
import { createTileLayout, fitTilesToContainer, moveOneTile } from './mosaicLayout.ts'

test.each([
  [700, 400, 4, 2, 5],
  [500, 700, 3, 4, 8],
  [480, 100, 3, 2, 3],
  [900, 950, 4, 4, 9],
])('a box of %i by %i has %i columns, %i rows and %i tiles, which never share a cell', (width, height, ...expected) => {
  let mosaic = fitTilesToContainer(createTileLayout(), width, height)
  expect([mosaic.columns, mosaic.rows, mosaic.positions.length]).toEqual(expected)
  for (let tick = 0; tick < 50; tick += 1) {
    const before = mosaic.positions
    mosaic = moveOneTile(mosaic)
    expect(mosaic.positions.filter((cell, tile) => cell !== before[tile])).toHaveLength(1)
    expect(new Set(mosaic.positions).size).toBe(before.length)
    expect(Math.max(...mosaic.positions)).toBeLessThan(mosaic.columns * mosaic.rows)
  }
})

test('resizing does not shuffle tiles that still fit', () => {
  const mosaic = fitTilesToContainer(createTileLayout(), 700, 600)
  expect(fitTilesToContainer(mosaic, 701, 610)).toBe(mosaic)
  expect(fitTilesToContainer(mosaic, 0, 0)).toBe(mosaic)
  expect(fitTilesToContainer(mosaic, 740, 600)).toMatchObject({ cell: 185, positions: mosaic.positions })
})
