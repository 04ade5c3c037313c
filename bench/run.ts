import { redrawRows } from './redraws'
import { shopListRows } from './shopList'
import { startRows } from './start'
import { wireRows } from './wire'

// Ratios are taken within this one run and redraws are counted, so both hold on any machine.
const run = async () =>
  console.table([...wireRows(), ...(await startRows()), ...(await redrawRows()), ...(await shopListRows())])

void run()
