/** This study adds no behaviour of its own for a back end. */
export default { lateBinding: [] };
