export const homeFontSources = {
  CandyRounded: require('@assets/fonts/CandyRounded.ttf'),
  CandyHandwritten: require('@assets/fonts/CandyHandwritten.ttf'),
}

export const appFontSources = {
  ...homeFontSources,
  HalvaneSansRegular: require('@assets/fonts/HalvaneSans-Regular.ttf'),
  HalvaneSansMedium: require('@assets/fonts/HalvaneSans-Medium.ttf'),
  HalvaneSansBold: require('@assets/fonts/HalvaneSans-Bold.ttf'),
  HalvanePromo: require('@assets/fonts/HalvanePromo.ttf'),
  PelwynBrandDisplay: require('../../font/ruizichaopaiqingtianjian-shantejihei.ttf'),
}
