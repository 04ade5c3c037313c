import * as game from './gameDecimals'
import * as strict from './strictDecimals'

const ONE = 10n ** 18n

describe('strict quantities', () => {
  test.each([
    ['0', 0n],
    ['0.5', ONE / 2n],
    ['9'.repeat(20), BigInt('9'.repeat(20)) * ONE],
    [`1.1${'0'.repeat(17)}`, (ONE * 11n) / 10n],
  ])('accept %p', (text, units) => {
    expect(strict.decimalUnits(text)).toBe(units)
  })

  test.each(['', '01', '1.', '.5', '-1', '+1', '1e3', '1 ', '1\n', '9'.repeat(21), `1.1${'0'.repeat(18)}`])(
    'refuse %p',
    text => {
      expect(() => strict.decimalUnits(text)).toThrow('请输入有效数量，最多支持 18 位小数')
    },
  )

  test('are written exactly or cut to fixed places', () => {
    expect(strict.decimalText(-1n)).toBe(`-0.${'0'.repeat(17)}1`)
    expect(strict.decimalText(ONE)).toBe('1')
    expect(strict.decimalFixed('1.999')).toBe('1.99')
    expect(strict.decimalFixed('7', 0)).toBe('7')
    expect(strict.decimalFixed(undefined)).toBeUndefined()
    expect(() => strict.decimalFixed('1', 19)).toThrow('小数位数无效')
    expect(() => strict.decimalFixed('1', 1.5)).toThrow('小数位数无效')
  })
})

describe('game amounts', () => {
  test.each([
    ['-0.5', -ONE / 2n],
    ['007', 7n * ONE],
    ['-0', 0n],
    [`1.5${'0'.repeat(20)}`, (ONE * 3n) / 2n],
  ])('accept %p', (text, units) => {
    expect(game.decimalUnits(text)).toBe(units)
  })

  test.each([
    ['+1', 'Invalid BXXZ decimal'],
    ['1.', 'Invalid BXXZ decimal'],
    [`0.${'1'.repeat(19)}`, 'BXXZ decimal exceeds 18 places'],
  ])('refuse %p', (text, message) => {
    expect(() => game.decimalUnits(text)).toThrow(message)
  })

  test('products lose digits toward zero, display floors away from it', () => {
    const tiny = `0.${'0'.repeat(17)}`
    expect(game.multiplyAmount(`${tiny}1`, '0.5')).toBe('0')
    expect(game.multiplyAmount(`-${tiny}3`, '0.5')).toBe(`-${tiny}1`)
    expect(game.decimalFixed('-1.234')).toBe('-1.24')
    expect(game.decimalFixed('-0.001')).toBe('-0.01')
    expect(game.decimalFixed('1.239')).toBe('1.23')
  })

  test('are compared and added by value', () => {
    expect(game.compareAmount('1.50', '1.5')).toBe(0)
    expect(game.compareAmount('-2', '1')).toBe(-1)
    expect(game.addAmount('0.1', '0.2')).toBe('0.3')
    expect(game.subtractAmount('1', '1.25')).toBe('-0.25')
  })
})
