import { shopListRows } from './shopList'
import { startRows } from './start'
import { wireRows } from './wire'

// Each ratio is taken within this one run, so it holds on any machine.
const run = async () => console.table([...wireRows(), ...(await startRows()), ...(await shopListRows())])

void run()
