import type { ImageRequireSource } from 'react-native'

const picture = (source: ImageRequireSource) => source

export const worldPictures = {
  map: picture(require('@assets/images/prototype/world-map-bg.jpg')),
  glade: picture(require('@assets/images/prototype/tree-bg.jpg')),
  space: picture(require('@assets/images/prototype/space-bg.jpg')),
  ship: picture(require('@assets/images/prototype/spaceship.png')),
  tree: picture(require('@assets/images/prototype/world/glow-tree.png')),
  spring: picture(require('@assets/images/prototype/world/spring.png')),
  temple: picture(require('@assets/images/prototype/world/main-temple-clean.png')),
  taskHall: picture(require('@assets/images/prototype/world/task-hall.png')),
  workshop: picture(require('@assets/images/prototype/world/workshop.png')),
  bambooGrove: picture(require('@assets/images/prototype/world/bamboo-grove.png')),
  bambooHouse: picture(require('@assets/images/prototype/world/bamboo-house.png')),
  pavilion: picture(require('@assets/images/prototype/world/prayer-pavilion.png')),
  fishPond: picture(require('@assets/images/prototype/world/fish-pond.png')),
  shimmer: picture(require('@assets/images/prototype/world/water-shimmer.png')),
  smoke: picture(require('@assets/images/prototype/world/smoke.png')),
  bar: picture(require('@assets/images/prototype/world/bottom-bar.png')),
  toPark: picture(require('@assets/images/prototype/world/nav-park.png')),
  toTree: picture(require('@assets/images/prototype/world/nav-tree.png')),
  toExchange: picture(require('@assets/images/prototype/world/nav-exchange.png')),
}
