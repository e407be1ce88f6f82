import rest1 from '../../../../assets/images/games/3d/die-rest-1.webp';
import rest2 from '../../../../assets/images/games/3d/die-rest-2.webp';
import rest3 from '../../../../assets/images/games/3d/die-rest-3.webp';
import rest4 from '../../../../assets/images/games/3d/die-rest-4.webp';
import rest5 from '../../../../assets/images/games/3d/die-rest-5.webp';
import rest6 from '../../../../assets/images/games/3d/die-rest-6.webp';
import throw1 from '../../../../assets/images/games/3d/die-throw-1.webp';
import throw2 from '../../../../assets/images/games/3d/die-throw-2.webp';
import throw3 from '../../../../assets/images/games/3d/die-throw-3.webp';
import throw4 from '../../../../assets/images/games/3d/die-throw-4.webp';
import throw5 from '../../../../assets/images/games/3d/die-throw-5.webp';
import throw6 from '../../../../assets/images/games/3d/die-throw-6.webp';

/** The sheet of the throw that ends on each face. */
export const DIE_THROW = [throw1, throw2, throw3, throw4, throw5, throw6];
/** The die lying on the table, by face. */
export const DIE_REST = [rest1, rest2, rest3, rest4, rest5, rest6];
